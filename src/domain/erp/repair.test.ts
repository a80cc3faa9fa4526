/*
 * Covers the repair bill from the car choice to the payload. The bill tests start from one stored
 * bill, blank or spoil a field of it, and look at the first fault or at what would be sent.
 */
import { expect, it } from 'vitest'
import type { ErpBill } from './records'
import { firstText } from './checks'
import {
  buildRepairPayload,
  normalizeCarOptions,
  repairChecks,
  toRepairForm,
  type RepairForm,
} from './repair'

const now = new Date(2025, 2, 1, 9, 5)
/**
 * The quantity 0 passes the checks, while null is refused as missing. The rate of 10 is there to
 * show that it is sent as 0.
 */
const item = { id: 41, productId: 3, warehouseId: 1, count: 0, taxPercent: 10 }
const stored = { id: 4, customerId: 3, accountId: 1, carId: 9, carNumber: '旧 1', orderId: 6, items: [item] }

it('offers the cars of a tree level by level, and only those with an id and a name', () => {
  // The first group has no id and is not offered, yet its children are. Entry 2 has no name and
  // drops out, and entry 4 goes by its `carNumber` and not its label.
  const tree = [
    {
      label: '成田',
      children: [{ id: 1, carNumber: '成田 1', children: [{ id: 5, label: '深い' }] }, { id: 2 }],
    },
    { id: 3, label: '羽田', children: [{ id: 4, carNumber: '品川 4', label: '四' }] },
  ]
  expect(normalizeCarOptions(tree).map(({ name }) => name)).toEqual(['羽田', '成田 1', '品川 4', '深い'])
})

it('sends a stored bill back with its car and its order, and never a tax', () => {
  const form = { ...toRepairForm(stored, now), discountPercent: '' }
  expect(buildRepairPayload(form)).toMatchObject({
    carNumber: '旧 1',
    orderId: 6,
    discountPercent: 0,
    items: [{ id: 41, taxPercent: 0 }],
  })
})

const faultOf = (form: RepairForm) => firstText(repairChecks(form), form)

// The first case lacks customer and account, which shows that the customer is asked for first. The
// last shows that a car is not required.
it.each<[string, ErpBill]>([
  ['请选择客户', { customerId: null, accountId: null }],
  ['请选择结算账户', { accountId: null }],
  ['至少保留一条出库明细', { items: [] }],
  ['请填写明细数量', { items: [{ ...item, count: null }] }],
  ['', { carId: null }],
])('a repair issue is answered "%s"', (message, fields) => {
  expect(faultOf(toRepairForm({ ...stored, ...fields }, now))).toBe(message)
})

it('refuses an amount that is no number', () => {
  expect(faultOf({ ...toRepairForm(stored, now), otherPrice: '1.2.3' })).toBe('其它金额格式不正确')
})
