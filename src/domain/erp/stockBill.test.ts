/*
 * Takes stock bills from a loaded record through the form to the checks and the payload, and tests
 * the wording of levels and movements. Every form is made by mapStockBillDetailToForm with a fixed
 * `now`, so a record without a time gets the same clock on each run.
 */
import { describe, expect, it } from 'vitest'
import { createStockBillItem, type GoodsRow } from './goodsRow'
import { bizTypeTag, formatSignedCount, stockLevelTag } from './stock'
import {
  createStockBillPayload,
  getStockBillConfig,
  mapStockBillDetailToForm,
  validateStockBillForm,
} from './stockBill'

const now = new Date(2025, 2, 1, 9, 5)
const fresh = createStockBillItem('check', { id: 3 })

describe('the checks of a stock bill', () => {
  // Passes the checks of all four kinds: it has a single warehouse, two different ones for a
  // transfer, and both quantities. Each case spoils a copy of it.
  const sound = {
    ...fresh,
    warehouseId: 1,
    fromWarehouseId: 1,
    toWarehouseId: 5,
    count: '2',
    actualCount: '2',
  }

  it.each<[string, Partial<GoodsRow>, string]>([
    ['in', { productId: null, warehouseId: null }, '第 2 行请选择产品'],
    ['check', { warehouseId: null }, '第 2 行请选择仓库'],
    ['out', { count: '' }, '第 2 行数量必须大于 0'],
    ['out', { count: '1.2.3' }, '数量格式不正确'],
    ['in', { productPrice: '1.2.3' }, '单价格式不正确'],
    ['check', { actualCount: '' }, '第 2 行请填写实际数量'],
    ['check', { actualCount: '1.2.3' }, '实际数量格式不正确'],
    ['check', { actualCount: '0', count: '-3' }, ''],
    ['move', { toWarehouseId: null }, '第 2 行请选择调出仓和调入仓'],
    ['move', { fromWarehouseId: '5' }, '第 2 行调出仓和调入仓不能相同'],
    ['move', { warehouseId: null, count: '-1' }, '第 2 行调拨数量必须大于 0'],
  ])('%s with %j: "%s"', (billType, fields, message) => {
    const config = getStockBillConfig(billType)
    // The sound row comes first, so a message has to name row 2. Its other product keeps a count
    // from reporting the two rows as repeated.
    const items = [
      { ...sound, productId: 9 },
      { ...sound, ...fields },
    ]
    const form = { ...mapStockBillDetailToForm(config, {}, now), items }
    expect(validateStockBillForm(config, form)).toBe(message)
  })

  it('asks for a clock and a row first, and takes an unknown kind for other-in', () => {
    // Every plain object has a member called "constructor", so this would show a lookup by key
    // that takes inherited members for a kind.
    const config = getStockBillConfig('constructor')
    const faultOf = (inTime: string) =>
      validateStockBillForm(config, mapStockBillDetailToForm(config, { inTime }, now))
    // A date without a time is refused and not completed. An empty one takes the clock from `now`,
    // so the missing rows are reported next.
    expect([faultOf('2025-03-01'), faultOf('')]).toEqual(['请选择入库时间', '至少保留一条入库明细'])
  })
})

it('sends a stored bill back with its partner and its file, and nothing that the server works out', () => {
  const config = getStockBillConfig('out')
  const kept = { id: 4, remark: '', fileUrl: 'a.pdf', customerId: 2 }
  const item = { id: 41, productId: 3, productPrice: 0, remark: '', warehouseId: 1, count: 2 }
  const items = [{ ...item, productName: 'ワイパー', stockCount: 9 }]
  const bill = { ...kept, no: 'QTCK4', totalPrice: 0, outTime: '2025-02-03 14:30:15', items }
  // The number, the total, the product name and the book are gone, the price of 0 is still 0 and
  // not empty, and the seconds are cut to 00.
  expect(createStockBillPayload(config, mapStockBillDetailToForm(config, bill, now))).toEqual({
    ...kept,
    outTime: '2025-02-03T14:30:00',
    items: [item],
  })
})

it('words levels and movements', () => {
  expect([null, -1, 5, 5.01].map((count) => stockLevelTag(count).label)).toEqual([
    '缺货',
    '缺货',
    '偏低',
    '在库',
  ])
  expect([3, -3, 0, null].map(formatSignedCount)).toEqual(['+3.00', '-3.00', '0.00', '0.00'])
  // 31 lies between two known kinds and must not be rounded to either.
  expect([32, 31].map((type) => bizTypeTag(type).label)).toEqual(['调拨出库', '业务流水'])
})
