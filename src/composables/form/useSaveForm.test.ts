import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { DAY_MS } from '@/domain/dates'
import { draftKey } from '@/domain/form/draft'
import type { FormRecord } from '@/domain/form/record'
import { carAndOrderFromQuery } from '@/domain/form/seed'
import { currentToast } from '@/platform/feedback/notices'
import { modals } from '@/platform/feedback/prompts'
import type { Query } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { grant, openTestPage, toastText } from '@/testing/testPage'
import { cache } from '@/utils/cache'
import { NETWORK_ERROR } from '@/utils/request/errors'
import { useSaveForm, type SaveFormOptions } from './useSaveForm'

vi.mock('@/utils/pause', () => ({ pause: async () => {} }))

/** Never the same: a notification may open another page beneath any question. */
vi.mock('@/platform/pages', async (original) => ({ ...(await original<object>()), getTopPage: () => ({}) }))

interface Ticket extends FormRecord {
  operUserId?: number | null
  photos?: string[]
}

const blank = (): Ticket => ({ carId: null, orderId: null, remark: null, nickName: null, operUserId: null })

const stored = { id: 9, status: 3, carId: 1, extra: 'kept' }

async function open(query: string, options: Partial<SaveFormOptions<Ticket>> = {}) {
  const api = {
    add: vi.fn(async (_: Ticket) => {}),
    update: vi.fn(async (_: Ticket) => {}),
    get: vi.fn(async (): Promise<{ data: Ticket | null }> => ({ data: stored })),
  }
  const onSaved = vi.fn()
  const { exposed, page, wrapper } = await openTestPage(`/pages/form/fine/save?${query}`, () =>
    useSaveForm<Ticket>({
      api,
      blank,
      onSaved,
      idKey: 'fine_id',
      seed: carAndOrderFromQuery,
      draft: { key: (form) => draftKey('fine', form.carId || form.orderId) },
      ...options,
    }),
  )
  return { ...exposed, page, wrapper, api, onSaved }
}

describe('editing', () => {
  test.each([
    ['the load fails', 'fine_id=9', { load: () => Promise.reject(new Error('timeout')) }],
    ['the load finds nothing', 'fine_id=9', { load: async () => null }],
    ['the load has not answered', 'fine_id=9', { load: () => new Promise<null>(() => {}) }],
    ['the route names no record', '', { editsOnly: true }],
  ])('sends nothing when %s', async (_, query, options) => {
    const { submit, api, state } = await open(query, options)
    await submit()
    expect(state.value).not.toBe('ready')
    expect([api.add.mock.calls, api.update.mock.calls]).toEqual([[], []])
  })

  test('sends the whole record, and a rejected one as 4 also at the second try', async () => {
    const { form, submit, api, onSaved, page } = await open('fine_id=9')
    api.update.mockRejectedValueOnce(new Error('timeout'))
    form.remark = 'mended'
    await submit()
    expect(onSaved).not.toHaveBeenCalled()
    await submit()
    const sent = { id: 9, status: 4, carId: 1, extra: 'kept', remark: 'mended' }
    expect(api.update.mock.calls).toEqual([[sent], [sent]])
    page.setVisible(false)
    expect(cache.get('fine-1')).toBeNull()
  })

  test.each([
    [
      'decided meanwhile',
      async () => ({ data: { id: 9, status: 2 } }),
      '记录已有变化，未提交。请核对最新内容后再操作',
    ],
    [
      'changed by somebody else',
      async () => ({ data: { ...stored, remark: 'by a colleague' } }),
      '记录已有变化，未提交。请核对最新内容后再操作',
    ],
    ['gone', async () => ({ data: null }), '无法确认记录的状态，未提交，请稍后重试'],
    ['out of reach', () => Promise.reject(new Error('timeout')), '无法确认记录的状态，未提交，请稍后重试'],
  ])('sends nothing and keeps what was typed when the record is %s', async (_, answer, text) => {
    const { form, submit, api, onSaved } = await open('fine_id=9')
    form.remark = 'mended'
    api.get.mockImplementation(answer)
    for (let tries = 0; tries < 3; tries++) {
      await submit()
      expect([toastText(), form.remark]).toEqual([text, 'mended'])
    }
    expect([api.update.mock.calls, onSaved.mock.calls]).toEqual([[], []])
  })

  test('goes out when nothing has changed but what no form fills in, and how a photo is signed', async () => {
    const answer = (read: number) => ({
      data: { ...stored, extra: read, updateTime: `${read}`, photos: [`https://store/a.jpg?sign=${read}`] },
    })
    const get = vi.fn(async () => answer(2)).mockResolvedValueOnce(answer(1))
    const update = vi.fn(async (_: Ticket) => {})
    const { submit } = await open('fine_id=9', {
      api: { add: vi.fn(), get, update },
      blank: () => ({ ...blank(), updateTime: null, photos: [] }),
    })
    await submit()
    expect(update).toHaveBeenCalledOnce()
  })

  test('goes out when the server itself changes a field at each read', async () => {
    const { submit, api } = await open('fine_id=9')
    let carId = 1
    api.get.mockImplementation(async () => ({ data: { ...stored, carId: ++carId } }))
    await submit()
    expect(api.update).toHaveBeenCalledOnce()
  })

  test('goes out again after an edit that was stored but not answered', async () => {
    const { submit, api } = await open('fine_id=9')
    api.update.mockImplementationOnce(async ({ status }) => {
      api.get.mockResolvedValue({ data: { id: 9, status } })
      throw new Error('timeout')
    })
    await submit()
    await submit()
    expect(api.update.mock.calls.map(([{ status }]) => status)).toEqual([4, 4])
  })

  test('`find` edits what it finds without the draft, creates when there is nothing, and saves nothing when it fails', async () => {
    const options = { idKey: undefined, overlay: true }
    cache.set('fine-1', { remark: 'typed' })
    const found = await open('car_id=1', { ...options, find: async () => ({ id: 5 }) })
    await found.submit()
    expect(found.api.update).toHaveBeenCalledWith(expect.objectContaining({ id: 5, remark: null }))
    expect(cache.get('fine-1')).toMatchObject({ remark: 'typed' })

    const missing = await open('car_id=1', { ...options, find: async () => null })
    await missing.submit()
    expect(missing.api.add).toHaveBeenCalledOnce()

    const failed = await open('car_id=1', { ...options, find: () => Promise.reject(new Error('timeout')) })
    await failed.submit()
    expect(failed.api.add).not.toHaveBeenCalled()
  })
})

describe('adding', () => {
  test('creates once, whether the second tap comes during the save or after it', async () => {
    const { submit, api } = await open('')
    await Promise.all([submit(), submit()])
    await submit()
    expect(api.add).toHaveBeenCalledOnce()
  })

  test('goes out with the present time while nobody has picked another, which is no change to a later try', async () => {
    vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: new Date('2026-03-01T20:58:00') })
    const photos = ['https://store/images/fine/Ken Sato-new.jpg']
    const add = vi.fn(() => Promise.reject(NETWORK_ERROR))
    const { form, submit, onSaved } = await open('car_id=1', {
      api: { add, list: async () => ({ rows: [{ id: 9, photos }] }) },
      blank: () => ({ ...blank(), createTime: null, photos }),
      clockField: 'createTime',
    })
    vi.advanceTimersByTime(60_000)
    await submit()
    expect(add).toHaveBeenCalledWith(expect.objectContaining({ createTime: '2026-03-01 20:59:00' }))
    expect(form.createTime).toBeNull()

    vi.advanceTimersByTime(60_000)
    currentToast.value = undefined
    await submit()
    expect([onSaved.mock.calls.length, toastText()]).toEqual([1, undefined])
    vi.useRealTimers()
  })

  test('leads nowhere when the page has closed before the reply', async () => {
    const { submit, onSaved, wrapper } = await open('')
    const sending = submit()
    wrapper.unmount()
    await sending
    expect([onSaved.mock.calls, toastText()]).toEqual([[], '已提交'])
  })

  test('is not called unanswered later on when the answer came after the page had closed', async () => {
    const { submit, wrapper } = await open('car_id=1')
    const sending = submit()
    wrapper.unmount()
    await sending
    currentToast.value = undefined
    cache.set('fine-1', { remark: 'for the next' })
    await open('car_id=1')
    await flushPromises()
    expect(toastText()).toBeUndefined()
  })

  test('leads on only once the page that covers the form has closed', async () => {
    const { submit, onSaved, page } = await open('')
    const sending = submit()
    page.setVisible(false)
    await vi.waitFor(() => expect(toastText()).toBe('已提交'))
    expect(onSaved).not.toHaveBeenCalled()
    page.setVisible(true)
    await sending
    expect(onSaved).toHaveBeenCalledOnce()
  })

  test('checks again what has changed behind its last question', async () => {
    const { submit, api } = await open('', {
      checks: [{ fails: ({ remark }) => remark === 'late', text: () => 'moved' }],
      confirm: (form) => !!(form.remark = 'late'),
    })
    await submit()
    expect([toastText(), api.add.mock.calls]).toEqual(['moved', []])
  })

  test('needs the add right, even when a stray id got the page past the guard', async () => {
    grant('form:fine:edit')
    const { submit, api, state } = await open('id=9')
    await submit()
    expect([state.value, toastText()]).toEqual(['refused', '暂无页面访问权限'])
    expect(api.add).not.toHaveBeenCalled()
  })

  test('stops at the first failed check, and keeps the payload out of the form', async () => {
    const { form, submit, api, page } = await open('', {
      checks: [
        { fails: ({ carId }) => !carId, text: () => 'no car', anchor: 'car' },
        { fails: ({ carId }) => !carId, text: () => 'later' },
      ],
      payload: (ticket) => ({ ...ticket, remark: 'built' }),
    })
    await submit()
    expect([toastText(), page.missingAnchor.value, api.add.mock.calls]).toEqual(['no car', 'car', []])
    form.carId = 1
    expect(page.missingAnchor.value).toBeUndefined()
    await submit()
    expect([api.add.mock.lastCall?.[0].remark, form.remark]).toEqual(['built', null])
  })
})

describe('the draft', () => {
  test('takes in at once what arrives while the page is hidden, as it may be killed there', async () => {
    const { form, page } = await open('car_id=1')
    page.setVisible(false)
    form.remark = 'late'
    await vi.waitFor(() => expect(cache.get('fine-1')).toMatchObject({ remark: 'late' }))
  })

  test('is written anew when only what it holds beside the form has changed', async () => {
    const notes = reactive({ seen: false })
    const pack = (form: Ticket) => ({ ...form, ...notes })
    const { form } = await open('car_id=1', { draft: { key: () => 'fine-1', pack } })
    form.remark = 'typed'
    await vi.waitFor(() => expect(cache.get('fine-1')).toMatchObject({ seen: false }))
    notes.seen = true
    await vi.waitFor(() => expect(cache.get('fine-1')).toMatchObject({ seen: true }))
  })

  test('comes back once, so what arrives while the page is hidden stays', async () => {
    cache.set('fine-1', { remark: 'typed', nickName: 'Aya', operUserId: 5 })
    const { form, page } = await open('car_id=1')
    expect(form).toMatchObject({ remark: 'typed', nickName: 'Ken', operUserId: 4 })
    page.setVisible(false)
    form.photos = ['a.jpg']
    page.setVisible(true)
    expect(form.photos).toEqual(['a.jpg'])
  })

  test('lasts a day from when its form was last on screen', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    const { form, page } = await open('car_id=1')
    form.remark = 'typed'
    await nextTick()
    for (const visible of [false, true]) {
      vi.setSystemTime(Date.now() + DAY_MS + 1000)
      page.setVisible(visible)
    }
    expect(cache.get('fine-1')).toMatchObject({ remark: 'typed' })
    vi.setSystemTime(Date.now() + DAY_MS + 1000)
    expect(cache.get('fine-1')).toBeNull()
    vi.useRealTimers()
  })

  test.each(['onHide', 'onUnload', 'pagehide'] as const)('is whole at %s', async (moment) => {
    const { form, page } = await open('car_id=1')
    for (const remark of ['typed', 'typed on']) {
      form.remark = remark
      await nextTick()
    }
    expect(cache.get('fine-1')).toMatchObject({ remark: 'typed' })
    if (moment === 'pagehide') window.dispatchEvent(new Event(moment))
    else await page.emit(moment)
    expect(cache.get('fine-1')).toMatchObject({ remark: 'typed on' })
  })

  test('that another page has filed neither comes back when this one closes nor is filed again', async () => {
    const photos = ['https://store/images/fine/Ken Sato-new.jpg']
    const add = vi.fn(async () => {})
    const api = { add, list: async () => ({ rows: add.mock.calls.map(() => ({ photos })) }) }
    const covered = await open('car_id=1', { api })
    covered.form.photos = photos
    await nextTick()
    await (await open('car_id=1', { api })).submit()
    await covered.page.emit('onUnload')
    expect(cache.get('fine-1')).toBeNull()
    await covered.submit()
    expect([add.mock.calls.length, covered.onSaved.mock.calls.length]).toEqual([1, 1])
  })

  test("of an order is neither offered to the next order's form for the same car nor wiped by it", async () => {
    const first = await open('car_id=1&order_id=A')
    first.form.remark = 'for A'
    first.page.setVisible(false)
    const next = await open('car_id=1&order_id=B')
    expect(next.form).toMatchObject({ orderId: 'B', remark: null })
    next.form.remark = 'for B'
    next.page.setVisible(false)
    expect((await open('car_id=1&order_id=A')).form).toMatchObject({ orderId: 'A', remark: 'for A' })
    expect((await open('car_id=1')).form.remark).toBeNull()
  })

  test('of a pick-up is not offered for the return of the same order', async () => {
    const seed = (query: Query) => ({ ...carAndOrderFromQuery(query), type: query.type })
    const pickUp = await open('car_id=1&order_id=A&type=1', { seed })
    pickUp.form.remark = 'pick-up'
    pickUp.page.setVisible(false)
    expect((await open('car_id=1&order_id=A&type=2', { seed })).form.remark).toBeNull()
    expect((await open('car_id=1&order_id=A&type=1', { seed })).form.remark).toBe('pick-up')
  })

  test('of an order comes back also where the route names its car only now, or no longer', async () => {
    let typed = null
    for (const car of ['car_ids=1,2', 'car_id=1', 'car_ids=1,2']) {
      const { form, page } = await open(`${car}&order_id=A`)
      expect(form.remark, car).toBe(typed)
      form.remark = typed = `with ${car}`
      await nextTick()
      page.setVisible(false)
    }
  })

  test.each([
    ['another order', { orderId: 'B' }, null],
    ["the route's order", { orderId: 'A' }, 'typed'],
    ['no order', { orderId: null }, 'typed'],
  ])('begun from the car for %s is taken where it fits, and then moves', async (_, begun, remark) => {
    cache.set('fine-1', { ...begun, remark: 'typed' })
    const { form, page } = await open('car_id=1&order_id=A')
    expect(form).toMatchObject({ orderId: 'A', remark })
    page.setVisible(false)
    expect(cache.get('fine-1') === null).toBe(remark === 'typed')
    expect((await open('car_id=1&order_id=A')).form.remark).toBe(remark)
  })

  test('begun from a car stays there when an order is opened that once had the car', async () => {
    cache.set('fine-1', { carId: 1, remark: 'of the present customer' })
    const { form, page } = await open('car_ids=1,2&order_id=A')
    expect(form.remark).toBeNull()
    form.remark = 'for A'
    await nextTick()
    page.setVisible(false)
    expect((await open('car_id=1')).form.remark).toBe('of the present customer')
    expect((await open('car_ids=1,2&order_id=A')).form.remark).toBe('for A')
  })

  test('is kept nowhere before there is a car or an order, and then moves with it', async () => {
    const { form, page } = await open('')
    form.remark = 'typed'
    page.setVisible(false)
    expect(storage.keys()).toEqual([])
    page.setVisible(true)
    form.orderId = 'A'
    await nextTick()
    expect(cache.get('fine-A')).toMatchObject({ remark: 'typed' })
    form.carId = 2
    await vi.waitFor(() => expect(cache.get('fine-2')).toMatchObject({ remark: 'typed' }))
    expect(cache.get('fine-A')).toBeNull()
  })

  describe('of a car that is picked on the page', () => {
    const answer = async (yes: boolean) => {
      await vi.waitFor(() => expect(modals.waiting).toHaveLength(1))
      modals.waiting[0]?.answer(yes)
      await flushPromises()
    }
    beforeEach(() => cache.set('fine-1', { carId: 1, remark: 'earlier' }))

    test.each([
      [true, 'earlier'],
      [false, null],
    ])('is offered while the form is untouched: %s', async (yes, remark) => {
      const { form, page } = await open('')
      Object.assign(form, { carId: 1, carNumber: 'A-1' })
      await answer(yes)
      expect(form).toMatchObject({ carId: 1, carNumber: 'A-1', remark })
      page.setVisible(false)
      expect(cache.get('fine-1')).toMatchObject({ remark: 'earlier' })
    })

    test('takes the photo along that waits for it, once something else is written in its place', async () => {
      storage.set('unsent_files', [
        { path: '_tmp/a', since: 1, waitsFor: { draftKey: 'fine-1', field: 'photos' } },
      ])
      const { form, page } = await open('')
      form.carId = 1
      await answer(false)
      page.setVisible(false)
      expect(storage.get('unsent_files')).toHaveLength(1)
      form.remark = 'anew'
      await vi.waitFor(() => expect(cache.get('fine-1')).toMatchObject({ remark: 'anew' }))
      expect(storage.get('unsent_files')).toEqual([])
    })

    test('is offered also after something was typed for another car and taken back', async () => {
      const { form } = await open('')
      form.carId = 2
      await flushPromises()
      form.remark = 'x'
      await vi.waitFor(() => expect(cache.get('fine-2')).toMatchObject({ remark: 'x' }))
      form.remark = ''
      await flushPromises()
      form.carId = 1
      await answer(true)
      expect(form).toMatchObject({ carId: 1, remark: 'earlier' })
      expect(cache.get('fine-2')).toBeNull()
    })

    test('stays whole, with its photo, until its user has answered', async () => {
      const left = { path: '_tmp/a', since: 1, waitsFor: { draftKey: 'fine-1', field: 'photos' } }
      storage.set('unsent_files', [left])
      const { form, page } = await open('')
      form.carId = 1
      await flushPromises()
      form.remark = 'by a late reply'
      page.setVisible(false)
      expect(cache.get('fine-1')).toMatchObject({ remark: 'earlier' })
      await answer(true)
      expect([form.remark, storage.get('unsent_files')]).toEqual(['earlier', [left]])
    })

    test('is offered before anything can be typed that it would take the place of', async () => {
      cache.set('fine-1', { carId: 1, photos: ['https://store/images/fine/Ken Sato-new.jpg'] })
      const { form } = await open('', { api: { add: vi.fn(), list: () => new Promise(() => {}) } })
      form.carId = 1
      await flushPromises()
      expect(modals.waiting).toHaveLength(1)
      await answer(false)
    })

    test('gives way to what was typed before', async () => {
      const { form, page } = await open('')
      form.remark = 'typed'
      form.carId = 1
      await flushPromises()
      expect([modals.waiting, form.remark]).toEqual([[], 'typed'])
      page.setVisible(false)
      expect(cache.get('fine-1')).toMatchObject({ remark: 'typed' })
    })
  })

  describe('that was filed, though the app ended before the reply', () => {
    const photos = ['https://store/images/fine/Ken Sato-new.jpg']
    const api = { add: vi.fn(async () => {}), list: async () => ({ rows: [{ id: 9, photos }] }) }
    beforeEach(() => cache.set('fine-1', { carId: 1, photos }))

    test('is not sent again', async () => {
      const { submit } = await open('car_id=1', { api })
      expect([toastText(), cache.get('fine-1')]).toEqual(['此前填写的内容已提交，请在记录中核对', null])
      await submit()
      expect(api.add).not.toHaveBeenCalled()
    })

    test('is not sent again either by a submit that comes before the lookup has answered', async () => {
      const list = () =>
        new Promise<{ rows: Ticket[] }>((resolve) => setTimeout(resolve, 50, { rows: [{ photos }] }))
      const { submit, onSaved } = await open('car_id=1', { api: { ...api, list } })
      await submit()
      expect([api.add.mock.calls, onSaved.mock.calls.length, cache.get('fine-1')]).toEqual([[], 1, null])
    })

    test('is not sent again either where its car is picked', async () => {
      const { form, submit } = await open('', { api })
      form.carId = 1
      await flushPromises()
      modals.waiting[0]?.answer(true)
      await flushPromises()
      await submit()
      expect([api.add.mock.calls, cache.get('fine-1')]).toEqual([[], null])
      expect(toastText()).toBe('此前填写的内容已提交，请在记录中核对')
    })

    test('is told of to whoever begins anew, before anything more is sent', async () => {
      const list = () =>
        new Promise<{ rows: Ticket[] }>((resolve) => setTimeout(resolve, 50, { rows: [{ photos }] }))
      const add = vi.fn(async () => expect(toastText()).toBe('此前填写的内容已提交，请在记录中核对'))
      const { form, submit } = await open('', { api: { add, list } })
      form.carId = 1
      await flushPromises()
      modals.waiting[0]?.answer(false)
      await flushPromises()
      form.remark = 'another'
      await submit()
      expect(add).toHaveBeenCalledWith(expect.objectContaining({ remark: 'another' }))
    })

    test('stays as long as nobody can tell', async () => {
      const list = vi.fn(() => Promise.reject(NETWORK_ERROR))
      const { form, submit } = await open('car_id=1', { api: { ...api, list } })
      expect([toastText(), form.photos]).toEqual([undefined, photos])
      await submit()
      expect(api.add).toHaveBeenCalledOnce()
    })
  })

  test('goes from every key it lived under once the record is added', async () => {
    const { form, submit, page } = await open('car_id=1')
    form.remark = 'typed'
    await vi.waitFor(() => expect(cache.get('fine-1')).not.toBeNull())
    form.carId = 2
    await submit()
    page.setVisible(false)
    expect(storage.keys()).toEqual([])
  })

  test.each([
    [false, null],
    [true, { remark: 'typed since' }],
  ])('filed only in part stays for a record that is offered it: %s', async (isOfferedToRecord, left) => {
    const photos = ['https://store/images/fine/Ken Sato-new.jpg']
    const { form, submit, page } = await open('car_id=1', {
      api: {
        add: vi.fn(() => Promise.reject(NETWORK_ERROR)),
        list: async () => ({ rows: [{ id: 9, photos }] }),
      },
      draft: { key: () => 'fine-1', isOfferedToRecord },
    })
    Object.assign(form, { photos })
    await submit()
    form.remark = 'typed since'
    await submit()
    expect(toastText()).toBe('记录已提交，但之后的修改未能保存')
    page.setVisible(false)
    if (left) expect(cache.get('fine-1')).toMatchObject(left)
    else expect(cache.get('fine-1')).toBeNull()
  })
})
