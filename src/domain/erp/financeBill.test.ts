/*
 * Tests receipts and payments by way of one receipt form, filled by appending a delivery of which
 * 0.1 of 0.3 is settled. From it follow the refusals to append, the order of the validation
 * messages and the payload. A stored payment then makes the round trip from record to form and
 * back.
 */
import { describe, expect, it } from 'vitest'
import {
  applyFinanceSourceRow,
  buildFinancePayload,
  canAppendFinanceItem,
  mapFinanceDetailToForm,
  validateFinanceForm,
  type FinanceForm,
  type FinanceItem,
} from './financeBill'
import { getFinanceBillConfig } from './financeConfig'
import type { ErpBill } from './records'

const config = getFinanceBillConfig('receipt')
/**
 * The sources are listed with the delivery first and the return second; the type promises only the
 * first, hence the default.
 */
const [saleOut, saleReturn = saleOut] = config.selectorSources
const now = new Date(2025, 2, 1, 9, 5)
const blank = mapFinanceDetailToForm(config, {}, now)
/**
 * Plain subtraction of these two gives 0.19999999999999998, so the expected 0.2 shows that the
 * open amount is rounded to the decimals of its terms.
 */
const delivery = { id: 2, no: 'X2', customerId: 7, customerName: '成田', totalPrice: 0.3, receiptPrice: 0.1 }
/**
 * The account is set by hand, since a source bill supplies a partner but no account.
 */
const form = applyFinanceSourceRow(config, { ...blank, accountId: 1 }, saleOut, delivery)

describe('a source bill', () => {
  it('gives the form its partner, and proposes exactly what is open', () => {
    expect(form).toMatchObject({ partnerId: 7, partnerName: '成田' })
    expect(buildFinancePayload(config, form).items).toEqual([
      { id: null, bizType: 21, bizId: 2, receiptedPrice: 0.1, receiptPrice: 0.2, remark: '' },
    ])
  })

  it.each<[ErpBill, string]>([
    [{ customerId: 8 }, '收款单只能选择同一个客户'],
    [{ customerId: null }, '收款单只能选择同一个客户'],
    [{ id: '2', customerId: '7' }, '销售出库“X2”已存在'],
    [{ id: 3, receiptPrice: 0.3 }, '销售出库“X2”已结清，无需继续收款'],
    [{ id: 3, receiptPrice: 9 }, '销售出库“X2”已结清，无需继续收款'],
    [{ id: 3 }, ''],
  ])('with %j: "%s"', (fields, refusal) => {
    // A bill without a customer is refused too, because the form already belongs to customer 7.
    // The ids "2" and 2 are the same, and an overpaid bill counts as settled.
    expect(canAppendFinanceItem(config, form, saleOut, { ...delivery, ...fields })).toBe(refusal)
  })

  it('is told from one of another kind with the same id', () => {
    // The existing row has type 21 and the return type 22, so the equal id 2 is no duplicate.
    expect(canAppendFinanceItem(config, form, saleReturn, delivery)).toBe('')
  })
})

/**
 * Puts a changed copy behind the good row, so that the message has to name row 2.
 */
const withRow = (fields: Partial<FinanceItem>) => ({
  items: form.items.flatMap((row) => [row, { ...row, ...fields }]),
})

it.each<[string, Partial<FinanceForm>]>([
  ['请选择客户', blank],
  ['请选择结算账户', { accountId: null }],
  ['请选择收款时间', { clock: '' }],
  ['至少保留一条本次收款明细', { items: [] }],
  ['第 2 行业务单据不能为空', withRow({ bizId: null })],
  ['第 2 行本次收款必须大于 0', { ...withRow({ currentPrice: '' }), discountPrice: '1.2.3' }],
  ['本次收款格式不正确', withRow({ currentPrice: '1.2.3' })],
  ['优惠金额格式不正确', { discountPrice: '1.2.3' }],
  ['', { ...withRow({ currentPrice: '999' }), discountPrice: '' }],
])('a receipt is answered "%s"', (message, fields) => {
  // An empty amount reads as 0 and fails the check for more than 0. "1.2.3" reads as NaN, slips
  // past that check and is caught by the later one for the format. 999 passes although only 0.2 is
  // open.
  expect(validateFinanceForm(config, { ...form, ...fields })).toBe(message)
})

it('sends a stored payment back with its finance user, and without its totals', () => {
  const payment = getFinanceBillConfig('payment')
  const kept = { id: 4, financeUserId: 7, accountId: 1, supplierId: 2, discountPrice: 5, remark: '' }
  const item = { id: 41, bizType: 12, bizId: 1, paidPrice: 30, paymentPrice: 70, remark: '' }
  const items = [{ ...item, bizNo: 'C1', totalPrice: 100 }]
  // The seconds are lost, as the form holds only minutes: 09:30:15 goes back as 09:30:00. The
  // bill's own total of 65 is not sent.
  const bill = { ...kept, paymentTime: '2024-05-01 09:30:15', paymentPrice: 65, items }
  expect(buildFinancePayload(payment, mapFinanceDetailToForm(payment, bill, now))).toEqual({
    ...kept,
    paymentTime: '2024-05-01T09:30:00',
    items: [item],
  })
})
