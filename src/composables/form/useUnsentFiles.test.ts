import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { DAY_MS } from '@/domain/dates'
import { draftKey } from '@/domain/form/draft'
import { carFromQuery } from '@/domain/form/seed'
import type { Id } from '@/domain/values'
import { modals } from '@/platform/feedback/prompts'
import { browserBackend } from '@/platform/storage/browser'
import { openTestPage, toastText } from '@/testing/testPage'
import { cache } from '@/utils/cache'
import type { UnsentFile } from '@/utils/upload/unsentFiles'
import { useSaveForm } from './useSaveForm'
import { useUnsentFiles } from './useUnsentFiles'

const drawing: UnsentFile = { path: 'data:drawn', name: 'sign.png' }

/** A form with one field. The app may end at any time: nothing here closes it. */
async function open(query = '') {
  const unsent = ref<UnsentFile[]>([])
  const Field = defineComponent({
    setup() {
      useUnsentFiles(
        'sign',
        () => [...unsent.value],
        (files) => unsent.value.push(...files),
      )
      return () => h('i')
    },
  })
  const { exposed } = await openTestPage(
    `/pages/form/change/save?${query}`,
    () =>
      useSaveForm({
        api: { add: async () => {} },
        blank: () => ({ carId: null as Id | null, orderId: null as string | null, remark: '' }),
        seed: carFromQuery,
        draft: { key: (form) => draftKey('change', form.carId || form.orderId) },
      }),
    () => h(Field),
  )
  return { form: exposed.form, unsent }
}

test('a file on its way comes back with the order that it was for, even if that is all there was', async () => {
  const { form, unsent } = await open('car_id=1')
  form.orderId = 'A'
  unsent.value.push(drawing)
  await flushPromises()

  const next = await open('car_id=1')
  expect([next.form.orderId, next.unsent.value]).toMatchObject(['A', [drawing]])
})

test('a file on its way reaches no form for another order', async () => {
  const { form, unsent } = await open()
  Object.assign(form, { carId: 1, orderId: 'A' })
  unsent.value.push(drawing)
  await flushPromises()

  const next = await open()
  next.form.orderId = 'B'
  await flushPromises()
  next.form.carId = 1
  await flushPromises()
  expect(next.unsent.value).toEqual([])
})

test('a file on its way does not join the draft that its user has turned down', async () => {
  cache.set('change-1', { carId: 1, orderId: 'A', remark: 'earlier' })
  const { form, unsent } = await open()
  form.carId = 1
  await vi.waitFor(() => expect(modals.waiting).toHaveLength(1))
  modals.waiting[0]?.answer(false)
  await flushPromises()
  form.orderId = 'B'
  unsent.value.push(drawing)
  await flushPromises()

  const next = await open('car_id=1')
  expect([next.form, next.unsent.value]).toMatchObject([{ orderId: 'B', remark: '' }, [drawing]])
})

test('a file on its way lasts as long as its draft, and joins no later one, also while the app runs on', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { unsent } = await open('car_id=1')
  unsent.value.push(drawing)
  await flushPromises()
  vi.setSystemTime(Date.now() + 2 * DAY_MS)
  cache.prolong('change-1', 60)
  expect((await open('car_id=1')).unsent.value).toMatchObject([drawing])

  vi.setSystemTime(Date.now() + 2 * DAY_MS)
  const next = await open('car_id=1')
  next.form.remark = 'anew'
  await flushPromises()
  expect([next.unsent.value, (await open('car_id=1')).unsent.value]).toEqual([[], []])
  vi.useRealTimers()
})

test('a phone with no room for the file says so', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { unsent } = await open('car_id=1')
  const write = vi.spyOn(browserBackend, 'write').mockImplementation((key) => {
    if (key === 'unsent_files') throw new DOMException('full', 'QuotaExceededError')
  })
  unsent.value.push(drawing)
  await flushPromises()
  expect(toastText()).toContain('存储空间不足')
  write.mockRestore()
})
