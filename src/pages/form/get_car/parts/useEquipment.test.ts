import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { blankDraftNotes } from '@/domain/handover/draftNotes'
import { blankPickUp } from '@/domain/handover/pickUp'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useEquipment } from './useEquipment'

test('an earlier price list that arrives after a later one changes no price', async () => {
  const replies = [heldReply(), heldReply()]
  let asked = 0
  fakeServer(() => replies[asked++]?.reply)
  const form = reactive({ ...blankPickUp(), carId: 1, pickUpDetails: [{ id: 1, money: 550 }] })
  const { exposed } = await openTestPage('/save', () => useEquipment(form, blankDraftNotes()))
  const lists = replies.map(() => exposed.fetchCarEquipmentList())

  for (const [index, money] of [
    [1, 600],
    [0, 550],
  ] as const) {
    replies[index]?.release({ code: 0, data: [{ id: 1, money }] })
    await lists[index]
    expect(form.totalMoney).toBe(600)
  }
})
