import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { blankPickUp } from '@/domain/handover/pickUp'
import { modals } from '@/platform/feedback/prompts'
import { openTestPage } from '@/testing/testPage'
import { cache } from '@/utils/cache'
import { pickUpDraftKey, useUnfiledDraft } from './useUnfiledDraft'

test('the draft is offered while its page is open, not to whoever has left before the lists arrived', async () => {
  const form = reactive({ ...blankPickUp(), orderId: 'A' })
  cache.set(pickUpDraftKey('A'), { remark: '左门有划痕' })
  const { exposed, wrapper } = await openTestPage('/update', () => useUnfiledDraft(form))
  void exposed.offerDraft()
  expect(modals.waiting).toHaveLength(1)
  modals.waiting[0]?.answer(true)
  await flushPromises()
  expect(form.remark).toContain('左门有划痕')

  form.remark = null
  wrapper.unmount()
  void exposed.offerDraft()
  expect(modals.waiting).toEqual([])
})
