import { describe, expect, it } from 'vitest'
import { createStockBillItem, type GoodsRow } from './goodsRow'
import { bizTypeTag, formatSignedCount, stockLevelTag } from './stock'
import { enter } from './proposals'
import {
  createStockBillPayload,
  getStockBillConfig,
  lacksBook,
  mapStockBillDetailToForm,
  validateStockBillForm,
  withBook,
  withBookCount,
  withDifference,
} from './stockBill'

const now = new Date(2025, 2, 1, 9, 5)
const fresh = createStockBillItem('check', { id: 3 })

describe('a count', () => {
  it('follows the book until somebody has counted', () => {
    const proposed = withBookCount(fresh, 10)
    expect(proposed).toMatchObject({ stockCount: 10, actualCount: '10', count: '0' })
    expect(withBookCount(proposed, 4)).toMatchObject({ stockCount: 4, actualCount: '4', count: '0' })
    const counted = enter(proposed, { actualCount: '10' })
    expect(withBookCount(counted, 4)).toMatchObject({ stockCount: 4, actualCount: '10', count: '6' })
  })

  it('needs a book of its own once somebody has counted, which enters nothing for them', () => {
    const counted = enter(withBookCount(fresh, 40), { actualCount: '' })
    const withLater = withBook(counted, 35)
    expect([counted, withLater, enter(withLater, { actualCount: '35' })].map(lacksBook)).toEqual([
      true,
      false,
      false,
    ])
    expect(withLater).toMatchObject({ stockCount: 35, actualCount: '' })
  })

  it('names the two rows that count the same product in the same warehouse', () => {
    const config = getStockBillConfig('check')
    const rows = [1, 2, '1'].map((warehouseId) => ({ ...fresh, warehouseId, actualCount: '4' }))
    const faultOf = (items: GoodsRow[]) =>
      validateStockBillForm(config, { ...mapStockBillDetailToForm(config, {}, now), items })
    expect(faultOf(rows)).toBe('第 3 行与第 1 行的产品和仓库相同，请合并为一行')
    expect(faultOf(rows.slice(0, 2))).toBe('')
  })

  it('has a book only for the product and warehouse that it was read or stored for', () => {
    const items = [{ productId: 3, warehouseId: 1, stockCount: 8 }]
    const stored = mapStockBillDetailToForm(getStockBillConfig('check'), { items }, now).items
    const placed = { ...fresh, warehouseId: 1 }
    expect(lacksBook(placed)).toBe(true)
    for (const row of [withBookCount(placed, 0), ...stored]) {
      expect([row, { ...row, productId: 4 }, { ...row, warehouseId: 2 }].map(lacksBook)).toEqual([
        false,
        true,
        true,
      ])
    }
  })

  it('has an exact difference', () => {
    expect(withDifference({ ...fresh, stockCount: 0.1, actualCount: '0.3' }).count).toBe('0.2')
  })

  it('shows the book for a stored row that was never counted', () => {
    const items = [{ stockCount: 8 }, { stockCount: 8, actualCount: 0 }]
    const form = mapStockBillDetailToForm(getStockBillConfig('check'), { items }, now)
    expect(form.items.map(({ actualCount }) => actualCount)).toEqual(['8', '0'])
    expect(form.items.map((row) => withBookCount(row, 5).actualCount)).toEqual(['5', '0'])
  })
})

describe('the checks of a stock bill', () => {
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
    const items = [
      { ...sound, productId: 9 },
      { ...sound, ...fields },
    ]
    const form = { ...mapStockBillDetailToForm(config, {}, now), items }
    expect(validateStockBillForm(config, form)).toBe(message)
  })

  it('asks for a clock and a row first, and takes an unknown kind for other-in', () => {
    const config = getStockBillConfig('constructor')
    const faultOf = (inTime: string) =>
      validateStockBillForm(config, mapStockBillDetailToForm(config, { inTime }, now))
    expect([faultOf('2025-03-01'), faultOf('')]).toEqual(['请选择入库时间', '至少保留一条入库明细'])
  })
})

it('sends a stored bill back with its partner and its file, and nothing that the server works out', () => {
  const config = getStockBillConfig('out')
  const kept = { id: 4, remark: '', fileUrl: 'a.pdf', customerId: 2 }
  const item = { id: 41, productId: 3, productPrice: 0, remark: '', warehouseId: 1, count: 2 }
  const items = [{ ...item, productName: 'ワイパー', stockCount: 9 }]
  const bill = { ...kept, no: 'QTCK4', totalPrice: 0, outTime: '2025-02-03 14:30:15', items }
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
  expect([32, 31].map((type) => bizTypeTag(type).label)).toEqual(['调拨出库', '业务流水'])
})
