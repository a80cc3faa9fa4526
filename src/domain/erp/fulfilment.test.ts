/*
 * Pins down how an order fills a bill and what that bill then sends. One purchase order is applied
 * to a blank bill, and the tests derive further forms from the result by typing into rows,
 * applying an order again or switching to another one. Forms are copied and not mutated, so the
 * shared `applied` serves several tests. `faultOf` yields the text of the first failing check, so
 * the expected messages also fix the order of the checks.
 */
import { describe, expect, it } from 'vitest'
import { firstText } from './checks'
import {
  applyOrder,
  buildFulfilmentPayload,
  fulfilmentChecks,
  purchaseInRules,
  saleOutRules,
  toFulfilmentForm,
  type FulfilmentForm,
} from './fulfilment'
import type { GoodsRow } from './goodsRow'
import { enter } from './proposals'

const rules = purchaseInRules()
const faultOf = (form: FulfilmentForm) => firstText(fulfilmentChecks(rules, form), form)
const now = new Date(2025, 2, 1, 9, 5)
/**
 * The account is set by a plain spread and not by `enter`, so it still counts as a proposal and
 * the order's account 2 may replace it.
 */
const blank = { ...toFulfilmentForm(rules, {}, now), accountId: 1 }
/**
 * Receiving goes by `inCount`: item 51 has 0.2 open, item 52 has had more than was ordered and has
 * nothing open, and item 53 has 10 - 4 = 6 open. The `outCount` of 53 must have no effect here.
 */
const order = {
  id: 5,
  accountId: 2,
  saleUserId: 7,
  items: [
    { id: 51, count: 0.3, inCount: 0.1, productPrice: 900 },
    { id: 52, count: 4, inCount: 5 },
    { id: 53, count: 10, inCount: 4, outCount: 1, taxPercent: 10 },
  ],
}
const applied = applyOrder(rules, blank, order, 3)

/**
 * Going through `enter` takes the given fields off the row's proposals, as typing them would.
 */
const withLastRow = (fields: Partial<GoodsRow>): FulfilmentForm => ({
  ...applied,
  items: applied.items.map((row) => (row.orderItemId === 53 ? enter(row, fields) : row)),
})

describe('applying an order', () => {
  it('proposes exactly what is open, and drops what is done', () => {
    expect(applied).toMatchObject({
      accountId: 2,
      items: [
        { id: null, orderItemId: 51, warehouseId: 3, count: '0.2', limitCount: 0.2, taxPercent: '0' },
        { id: null, orderItemId: 53, count: '6', limitCount: 6, productPrice: '', taxPercent: '10' },
      ],
    })
    expect(faultOf(applied)).toBe('')
  })

  it('a second time keeps what was entered, and the limit', () => {
    const typed = withLastRow({ count: '5', warehouseId: 1, productPrice: '80', remark: 'dented' })
    const entered = enter(typed, { accountId: 9 })
    expect(applyOrder(rules, entered, order, 3)).toEqual(entered)
  })

  it('a second time proposes what is open by then', () => {
    // Item 53 now has 10 - 7 = 3 open and a price, while the other two are complete.
    const items = order.items.map((item) =>
      item.id === 53 ? { ...item, inCount: 7, productPrice: 70 } : { ...item, inCount: item.count },
    )
    const typed = { ...applied, items: applied.items.map((row) => enter(row, { count: '0.1' })) }
    for (const [form, count] of [
      [applied, '3'],
      [typed, '0.1'],
    ] as const) {
      const later = applyOrder(rules, form, { ...order, items }, 3)
      // A colleague has received the first one whole, which must not keep the other from being received.
      expect(later.items).toMatchObject([
        { orderItemId: 51, count: '', limitCount: 0 },
        { orderItemId: 53, count, limitCount: 3, productPrice: '70' },
      ])
      expect(faultOf(later)).toBe('')
      expect(buildFulfilmentPayload(rules, later).items).toMatchObject([{ orderItemId: 53 }])
    }
  })

  it('in place of another replaces the rows, and keeps the account when it names none', () => {
    // An order without an account proposes the form's own, so 2 stays. The salesperson has no such
    // fallback and becomes null.
    const other = applyOrder(rules, applied, { id: 6, items: [{ id: 61, count: 1 }] }, null)
    expect(other).toMatchObject({
      accountId: 2,
      saleUserId: null,
      items: [{ orderItemId: 61, warehouseId: null }],
    })
    const chosen = enter(applied, { accountId: 9 })
    expect(applyOrder(rules, chosen, { id: 6, accountId: 3 }, null).accountId).toBe(9)
  })
})

describe('a bill against an order', () => {
  // Some forms break two rules at once, and the text tells which comes first: 6.5 against a limit
  // of 6 is reported before the bad `otherPrice`. The quantity 1.2.3 must not read as 0, or its
  // row would count as empty and its format would go unchecked.
  it.each<[FulfilmentForm, string]>([
    [blank, '请选择采购订单'],
    [{ ...applied, items: [] }, '至少保留一条入库明细'],
    [withLastRow({ orderItemId: null, count: '-1' }), '第 2 行缺少采购订单项信息'],
    [withLastRow({ count: '-1' }), '第 2 行入库数量必须大于 0'],
    [
      { ...applied, items: applied.items.map((row) => ({ ...row, count: '0' })) },
      '第 1 行入库数量必须大于 0',
    ],
    [{ ...withLastRow({ count: '6.5' }), otherPrice: 'x' }, '第 2 行入库数量不能超过可入库数量'],
    [withLastRow({ count: '1.2.3' }), '数量格式不正确'],
    [{ ...applied, otherPrice: 'x' }, '其它金额格式不正确'],
    [withLastRow({ count: '99', limitCount: undefined }), ''],
  ])('is checked in order: %#', (form, message) => {
    expect(faultOf(form)).toBe(message)
  })

  it.each(['', '0'])('leaves out a product that has not arrived, with "%s" for its quantity', (count) => {
    const form = withLastRow({ count, warehouseId: null })
    expect(faultOf(form)).toBe('')
    // Quantity and warehouse were both entered, even though as blanks, so applying the order again
    // must not put 6 and warehouse 3 back.
    expect(applyOrder(rules, form, order, 3)).toEqual(form)
    expect(buildFulfilmentPayload(rules, form).items).toMatchObject([{ orderItemId: 51, count: 0.2 }])
  })

  it('keeps a stored rate of 0, and only a sale sends its salesperson', () => {
    const stored = { id: 3, saleUserId: 7, discountPercent: 0, outTime: '2024-05-01T09:30:15' }
    const form = toFulfilmentForm(saleOutRules(), stored, now)
    // The form keeps the time to the minute, so 15 seconds come back as 00.
    expect(buildFulfilmentPayload(saleOutRules(), form)).toMatchObject({
      ...stored,
      outTime: '2024-05-01T09:30:00',
    })
    expect(buildFulfilmentPayload(rules, form)).not.toHaveProperty('saleUserId')
  })
})
