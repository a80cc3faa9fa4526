import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { blankDraftNotes } from '@/domain/handover/draftNotes'
import { blankPickUp } from '@/domain/handover/pickUp'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import { useEquipment } from './useEquipment'

const priceList = (money: number) => ({ code: 0, data: [{ id: 1, money }] })

async function openEquipment() {
  const form = reactive({ ...blankPickUp(), carId: 1, pickUpDetails: [{ id: 1, money: 550 }] })
  const { exposed } = await openTestPage('/save', () => useEquipment(form, blankDraftNotes()))
  return { form, equipment: exposed }
}

test('an earlier price list that arrives after a later one changes no price', async () => {
  const replies = [heldReply(), heldReply()]
  let asked = 0
  fakeServer(() => replies[asked++]?.reply)
  const { form, equipment } = await openEquipment()
  const lists = replies.map(() => equipment.fetchCarEquipmentList())

  for (const [index, money] of [
    [1, 600],
    [0, 550],
  ] as const) {
    replies[index]?.release(priceList(money))
    await lists[index]
    expect(form.totalMoney).toBe(600)
  }
})

test('a price list that cannot be read again stays, without a word', async () => {
  const answers = [priceList(600), new Response('', { status: 500 })]
  fakeServer(() => answers.shift())
  const { form, equipment } = await openEquipment()
  expect(await equipment.fetchCarEquipmentList()).toBe(true)
  expect(await equipment.fetchCarEquipmentList()).toBe(false)
  expect([form.totalMoney, toastText()]).toEqual([600, undefined])
})
