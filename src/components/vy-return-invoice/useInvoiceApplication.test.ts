/*
 * Checks when the proposed recipient name replaces the one in the form, by changing the reactive
 * props between steps.
 */
import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useInvoiceApplication } from './useInvoiceApplication'

it("proposes the order's customer, who may arrive after the record's, unless somebody else was typed", async () => {
  fakeServer(() => ({ code: 0, data: [{ id: 1, itemName: '洗車' }] }))
  const props = reactive({ returnFormId: 7, initialRecipientName: '佐藤', permission: [] })
  const { exposed } = await openTestPage('/pages/form/return_car/detail', () =>
    useInvoiceApplication(props, () => {}),
  )
  props.initialRecipientName = '佐藤 美咲'
  await nextTick()
  await exposed.openModal()
  expect(exposed.form.recipientName).toBe('佐藤 美咲')

  exposed.form.recipientName = '田中'
  // With the form closed, only the typed name can stop the update: 田中 differs from the former
  // proposal 佐藤 美咲, so it stays.
  exposed.show.value = false
  props.initialRecipientName = '佐藤'
  await nextTick()
  expect(exposed.form.recipientName).toBe('田中')
})
