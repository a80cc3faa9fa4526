/*
 * Runs the shared rules of bills and products from end to end: a record becomes a form, the form
 * is checked, and the body is built from it. The product and order blocks start from one valid
 * form and spread single faults over it, so that each expected message belongs to a known cause.
 * Rows are changed through enter, as typing would do, because a typed price must be told from a
 * proposed one. The progress labels pass through tr, so the suite relies on a locale that gives
 * back the Chinese text.
 */
import { describe, expect, it } from 'vitest'
import { decimal, firstText } from './checks'
import { decimalDifference, remainderOf } from './decimal'
import { flowTag, formatCurrency, formatDateTime } from './display'
import { validateBillEditForm } from './erpBillEdit'
import { isSameErpId, normalizeErpId } from './erpId'
import { buildOrderPayload, mapOrderDetailToForm, validateOrderForm, type ErpOrderForm } from './erpOrderBill'
import { createStockBillItem } from './goodsRow'
import { createOrderItem, toOrderRow } from './orderRow'
import { buildProductPayload, productChecks, toProductForm } from './product'
import { enter } from './proposals'

/**
 * Months count from 0, so this is 1 March 2025, 09:05 local time, and an order without a time of
 * its own is sent with 2025-03-01T09:05:00.
 */
const now = new Date(2025, 2, 1, 9, 5)
/**
 * JSON drops a key whose value is undefined but keeps null, so the round trip shows which fields
 * really leave the client.
 */
const onTheWire = (body: object): unknown => JSON.parse(JSON.stringify(body))
const oil = { id: 1, unitId: 3, name: 'Oil', purchasePrice: 900, salePrice: 1350, stockCount: 8 }
/**
 * It has no purchase price, which makes it the case for falling back to the sale price in stock
 * bills and for an empty price in a purchase.
 */
const tyre = { id: 4, unitId: 1, name: 'Tyre', salePrice: 16_500 }

describe('numbers and ids', () => {
  it.each([
    [0.3, 0.1, 0.2],
    ['7', 10.1, -3.1],
    [1_000_000.07, '0.01', 1_000_000.06],
    [3e-7, 1e-7, 2e-7],
    [null, '', 0],
  ])('%s less %s is %s', (from, less, difference) => {
    // toBe allows no tolerance. For 3e-7 less 1e-7 the exponent gives 7 decimals, so the result is
    // rounded at the seventh and not to 0.
    expect(decimalDifference(from, less)).toBe(difference)
  })

  it('leaves nothing open of what is exceeded', () => {
    expect(remainderOf(10, 12)).toBe(0)
  })

  it('refuses only what is no finite decimal', () => {
    // Compares with the exact message, so a text that were refused for some other reason would not
    // count.
    const isRefused = (text: string) => firstText([decimal('text', '单价')], { text }) === '单价格式不正确'
    const [bad, good] = [
      ['1.2.3', '.', '-', '0x10', 'Infinity', '1e999', '12円'],
      ['', '0', '-5', '1.', '.5', '1e3'],
    ]
    // filter keeps the order, so equality with bad proves both that every bad text is refused and
    // that no good one is.
    expect([...bad, ...good].filter(isRefused)).toEqual(bad)
  })

  it('reads a route id without losing a digit', () => {
    // 9007199254740993 lies above the largest safe integer, and as a number it would turn into
    // ...992; it therefore stays text, while " 12 " becomes 12.
    const ids = [undefined, ' ', ' 12 ', '9007199254740993', 'A-1'].map(normalizeErpId)
    expect(ids).toEqual([null, null, 12, '9007199254740993', 'A-1'])
    // A blank id equals nothing, not even another blank one, so two unset ids never count as a
    // match.
    expect([isSameErpId(5, '5'), isSameErpId(null, '')]).toEqual([true, false])
  })

  it('shows amounts ungrouped, times cut and progress by its counts', () => {
    expect([12_345.5, -5, null].map(formatCurrency)).toEqual(['¥12345.50', '¥-5.00', '¥0.00'])
    expect([formatDateTime('2024-05-01T09:30:59'), formatDateTime(null, '--')]).toEqual([
      '2024-05-01 09:30',
      '--',
    ])
    // More than the total still counts as complete, but a total of 0 never does: 3 of 0 stays
    // partial.
    const progress = [flowTag(0, 10), flowTag(5, 10), flowTag(12, 10), flowTag(3, 0)]
    expect(progress.map(({ label }) => label)).toEqual(['未开始', '部分完成', '已完成', '部分完成'])
  })
})

describe('a product', () => {
  const form = toProductForm({ id: 2, name: 'Oil', barCode: '49', categoryId: 1, unitId: 3, minPrice: 0 })

  it('has a whole shelf life, and prices of any sign', () => {
    const faultOf = (product: typeof form) => firstText(productChecks(), product)
    expect(faultOf({ ...form, expiryDay: '30.5', weight: 'x' })).toBe('保质期格式不正确')
    // "30.0" is a whole number although it is written with a decimal point; the check goes by the
    // value and not by the text.
    expect(faultOf({ ...form, expiryDay: '30.0', salePrice: '-5' })).toBe('')
  })

  it('sends an empty number as null, keeps a 0 and leaves an empty text out', () => {
    const body = onTheWire(buildProductPayload(form))
    expect(body).toMatchObject({ id: 2, weight: null, minPrice: 0 })
    expect(body).not.toHaveProperty('remark')
  })
})

describe('an order', () => {
  // The price of 900 is proposed from the product here and not typed, which the pricing test below
  // depends on.
  const row = createOrderItem('purchasePrice', oil)
  const form = { ...mapOrderDetailToForm('purchase', { supplierId: 1, saleUserId: 7 }, now), items: [row] }

  it.each<[Partial<ErpOrderForm>, string]>([
    [{ partnerId: null, items: [] }, '请选择供应商'],
    [{ clock: '' }, '请选择采购时间'],
    [{ items: [] }, '至少维护一条商品明细'],
    [
      {
        items: [
          { ...row, productPrice: '' },
          { ...row, productUnitId: null },
        ],
      },
      '第 1 行请填写产品单价',
    ],
    [{ depositPrice: 'x', items: [row, { ...row, count: '' }] }, '第 2 行请填写产品数量'],
    [{ items: [{ ...row, taxPercent: '1.2.3' }] }, '税率(%)格式不正确'],
    [{ discountPercent: '', items: [{ ...row, count: '0' }] }, ''],
  ])('is checked in order: %#', (fields, message) => {
    // The case with a bad deposit and a missing count in row 2 answers with the row: missing
    // fields in any row come before malformed numbers anywhere.
    expect(validateOrderForm('purchase', { ...form, ...fields })).toBe(message)
  })

  it('leaves out what is empty, and a purchase its salesperson', () => {
    expect(
      onTheWire(buildOrderPayload('purchase', { ...form, depositPrice: '0', fileUrl: 'a.pdf' })),
    ).toEqual({
      supplierId: 1,
      orderTime: '2025-03-01T09:05:00',
      discountPercent: 0,
      depositPrice: 0,
      fileUrl: 'a.pdf',
      items: [{ productId: 1, productUnitId: 3, productPrice: 900, count: 1, taxPercent: 0 }],
    })
  })

  it('is priced by the product that is picked, until somebody types or has stored a price', () => {
    const stored = toOrderRow({ id: 9, productId: 1, productPrice: 900, count: 3 })
    // The typed price equals the proposed one on purpose: what protects it is that it was typed,
    // not that it differs.
    const typed = enter(row, { productPrice: '900' })
    // The four rows hold a proposed, a typed, a stored and a cleared price. Clearing a typed price
    // opens it to proposals again, so the last one takes 16500.
    const prices = [row, typed, stored, enter(typed, { productPrice: '' })].map(
      (held) => createOrderItem('salePrice', tyre, held).productPrice,
    )
    expect(prices).toEqual(['16500', '900', '900', '16500'])
    // A proposed price does not outlive its product: without a purchase price for the tyre the
    // field is emptied, and the oil's 900 is not kept.
    expect(createOrderItem('purchasePrice', tyre, row).productPrice).toBe('')
    // Changing the product keeps the identity and count of the row, while the stock follows the
    // new product, which has none here.
    const changed = createOrderItem('salePrice', tyre, stored)
    expect(changed).toMatchObject({ key: stored.key, id: 9, productId: 4, count: '3', stockCount: undefined })
  })
})

describe('a row of goods', () => {
  it('is priced at cost, else at the sale price, and only a count has a counted quantity', () => {
    // A purchase price of 0 is a price, so it does not fall back to the sale price of 1350.
    expect(createStockBillItem('check', { ...oil, purchasePrice: 0 })).toMatchObject({
      productPrice: '0',
      count: '0',
      actualCount: '',
    })
    const row = createStockBillItem('standard', tyre)
    expect(row).toMatchObject({ productPrice: '16500', count: '' })
    expect(row).not.toHaveProperty('actualCount')
    // The warehouse and the count were entered by hand and must survive the change of product;
    // only what derives from the product may change.
    const held = enter(row, { warehouseId: 2, count: '5' })
    expect(createStockBillItem('standard', oil, held)).toMatchObject({
      ...held,
      productId: 1,
      productUnitId: 3,
      productName: 'Oil',
      productPrice: '900',
    })
  })

  it('is checked whole before the next one', () => {
    const validate = (...items: object[]) =>
      validateBillEditForm({ date: '2025-03-01', clock: '09:05', items })
    // The first row lacks its count and the second its warehouse. The answer is about the count,
    // so the rows are walked one by one and not field by field.
    expect(validate({ warehouseId: 1, count: '' }, { count: '1' })).toBe('请填写明细数量')
    expect(validate({ count: '' })).toBe('请选择明细仓库')
    expect(validate({ warehouseId: 1, count: '0' })).toBe('')
  })
})
