/*
 * Tests how a row of a stock count stays tied to its book, the stock it is compared with: when a
 * new book changes the counted quantity, when a row needs another book, and which difference
 * results. Each step returns a new row, so several cases continue from the same earlier one. The
 * rest covers rows that repeat a product and warehouse.
 */
import { describe, expect, it } from 'vitest'
import { createStockBillItem, type GoodsRow } from './goodsRow'
import { enter } from './proposals'
import { getStockBillConfig, mapStockBillDetailToForm, validateStockBillForm } from './stockBill'
import { asStored, countAgain, lacksBook, withBook, withBookCount, withDifference } from './stockCount'

const now = new Date(2025, 2, 1, 9, 5)
const fresh = createStockBillItem('check', { id: 3 })

describe('a count', () => {
  it('follows the book until somebody has counted', () => {
    const proposed = withBookCount(fresh, 10)
    expect(proposed).toMatchObject({ stockCount: 10, actualCount: '10', count: '0' })
    expect(withBookCount(proposed, 4)).toMatchObject({ stockCount: 4, actualCount: '4', count: '0' })
    // Typing the very number that was proposed still makes it a count, so a book of 4 leaves the
    // 10 alone and the difference is 10 - 4 = 6.
    const counted = enter(proposed, { actualCount: '10' })
    expect(withBookCount(counted, 4)).toMatchObject({ stockCount: 4, actualCount: '10', count: '6' })
  })

  it('needs a book of its own once somebody has counted, which enters nothing for them', () => {
    // Clearing the field counts as typing. The 40 was noted for an uncounted row, so the row now
    // lacks a book until the 35 arrives.
    const counted = enter(withBookCount(fresh, 40), { actualCount: '' })
    const withLater = withBook(counted, 35)
    expect([counted, withLater, enter(withLater, { actualCount: '35' })].map(lacksBook)).toEqual([
      true,
      false,
      false,
    ])
    // An empty quantity gives a difference of 0 and not -35.
    expect(withLater).toMatchObject({ stockCount: 35, actualCount: '', count: '0' })
  })

  it('is set against another book only with what was counted since it got the last one', () => {
    const stored = asStored({ ...fresh, stockCount: 40, actualCount: '42' })
    // The 35 differs from the 42 noted when the row was stored, so it was counted since and is
    // kept. The same holds for the 32 after it.
    const again = countAgain(enter(stored, { actualCount: '35' }), 35)
    const onceMore = countAgain(enter(again, { actualCount: '32' }), 32)
    expect([again, onceMore]).toMatchObject([{ count: '0' }, { actualCount: '32', count: '0' }])
    // Nothing was typed since either row got its book, so the old 42 and 32 are dropped.
    const emptied = [stored, onceMore].map((row) => countAgain(row, 30))
    expect(emptied.map(({ actualCount }) => actualCount)).toEqual(['', ''])
    // Also when it is saved before the book of the new count has come.
    const recounted = emptied.map((row) => withBookCount(enter(row, { actualCount: '30' }), 30))
    // Had countAgain kept the former books, the 40 would be found again and the first difference
    // would be 30 - 40 = -10.
    expect(recounted).toMatchObject([{ count: '0' }, { count: '0' }])
  })

  it('keeps the book that it was set against when its warehouse is chosen once more', () => {
    const stored = asStored({ ...fresh, warehouseId: 1, stockCount: 40, actualCount: '42' })
    const elsewhere = withBookCount({ ...stored, warehouseId: 2 }, 3)
    const back = withBookCount({ ...elsewhere, warehouseId: 1 }, 35)
    // Warehouse 1 keeps its book of 40, so the 35 is ignored both times: 42 - 40 = 2. Warehouse 2
    // has no book yet and takes the 3: 42 - 3 = 39.
    expect([withBookCount(stored, 35), elsewhere, back].map(({ count }) => count)).toEqual(['2', '39', '2'])
  })

  it('names the two rows that count the same product in the same warehouse', () => {
    const config = getStockBillConfig('check')
    // 1 and "1" are the same warehouse, because places are compared as text.
    const rows = [1, 2, '1'].map((warehouseId) => ({ ...fresh, warehouseId, actualCount: '4' }))
    const faultOf = (items: GoodsRow[]) =>
      validateStockBillForm(config, { ...mapStockBillDetailToForm(config, {}, now), items })
    expect(faultOf(rows)).toBe('第 3 行与第 1 行的产品和仓库相同，请合并为一行')
    expect(faultOf(rows.slice(0, 2))).toBe('')
    // An edit cannot merge what was stored so.
    const stored = rows.map(asStored)
    expect(faultOf(stored)).toBe('')
    // Row 2 has moved into the place of row 1, which makes a new pair. Rows 1 and 3 were stored
    // alike and are still let through.
    expect(faultOf(stored.map((row) => ({ ...row, warehouseId: 1 })))).toMatch(/^第 2 行与第 1 行/)
  })

  it('has a book only for the product and warehouse that it was read or stored for', () => {
    const items = [{ productId: 3, warehouseId: 1, stockCount: 8 }]
    const stored = mapStockBillDetailToForm(getStockBillConfig('check'), { items }, now).items
    const placed = { ...fresh, warehouseId: 1 }
    expect(lacksBook(placed)).toBe(true)
    // A book of 0 is a book too. The altered copies carry the same stockCount, but no book is
    // noted for their product and warehouse.
    for (const row of [withBookCount(placed, 0), ...stored]) {
      expect([row, { ...row, productId: 4 }, { ...row, warehouseId: 2 }].map(lacksBook)).toEqual([
        false,
        true,
        true,
      ])
    }
  })

  it('has an exact difference', () => {
    // Plain subtraction of 0.1 from 0.3 would give 0.19999999999999998.
    expect(withDifference({ ...fresh, stockCount: 0.1, actualCount: '0.3' }).count).toBe('0.2')
  })

  it('shows the book for a stored row that was never counted', () => {
    const items = [{ stockCount: 8 }, { stockCount: 8, actualCount: 0 }]
    const form = mapStockBillDetailToForm(getStockBillConfig('check'), { items }, now)
    expect(form.items.map(({ actualCount }) => actualCount)).toEqual(['8', '0'])
    // The first quantity is only a proposal and follows the book to 5, while the stored 0 is a
    // real count.
    expect(form.items.map((row) => withBookCount(row, 5).actualCount)).toEqual(['5', '0'])
  })
})
