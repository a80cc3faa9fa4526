/*
 * Runs the checks and body builders of the claim forms on small hand-made forms. Each table row
 * lays a few fields over a blank form and names the first failing text, so the rows fix the order
 * of the checks as well as their conditions; undefined means that the form passes. No filed record
 * is handed over, so every form here counts as new and no amount is excused for having been stored
 * before.
 */
import { expect, test } from 'vitest'
import { firstFailure } from '@/domain/checks'
import { blankCommission, commissionChecks, commissionTypeLabels, type CommissionForm } from './commission'
import { normalizeExpenseLines } from './expense'
import { blankRefund, refundChecks, type RefundForm } from './refund'
import {
  blankReimbursement,
  buildReimbursementBody,
  reimbursementChecks,
  type ReimbursementForm,
} from './reimbursement'
import { blankVoucher, buildVoucherBody, voucherChecks, type VoucherForm } from './voucher'

const operator = { nick: '田中', userId: 4 }
const orderId = 'A1'

// Type '5' or '4' asks for a photo, while '1' alone does not. The amount '0' passes because
// `required` takes 0 for an answer.
test.each<[Partial<CommissionForm>, string | undefined]>([
  [{}, '请选择订单号'],
  [{ orderId }, '请选择订单类型'],
  [{ orderId, commissionType: ['1', '5'] }, '请上传洗车凭证'],
  [{ orderId, commissionType: ['4'], commissionPhoto: ['a.jpg'] }, '请填写金额'],
  [{ orderId, commissionType: ['1'], commissionMoney: '0' }, undefined],
])('a commission of %o stops at %s', (fields, text) => {
  expect(firstFailure(commissionChecks, { ...blankCommission(''), ...fields })?.text).toBe(text)
})

test('commission types are named in the order of the table', () => {
  // Ticked as 7, 9, 1, but named in table order, since the labels come from filtering the table
  // and not from walking the ticks.
  const record = { ...blankCommission(''), commissionType: ['7', '9', '1'] }
  expect(commissionTypeLabels(record)).toEqual(['取车（送车）', '事故收费项目（事故料金項目）', '其他（雑）'])
})

// With both oil and ticket money unproved, the ticket is named first. A cost of '0' needs no
// proof, and a photo without money is no failure.
test.each<[Partial<ReimbursementForm>, string | undefined]>([
  [{ oilMoney: '1500' }, '请选择订单号'],
  [{ orderId, oilMoney: '1500' }, '请上传加油凭证'],
  [{ orderId, oilMoney: '1500', ticketMoney: 200 }, '请上传车票凭证'],
  [{ orderId, parkingMoney: '0', otherPhoto: ['a.jpg'] }, undefined],
])('a reimbursement of %o stops at %s', (fields, text) => {
  expect(firstFailure(reimbursementChecks, { ...blankReimbursement(), ...fields })?.text).toBe(text)
})

test('a reimbursement is sent with the exact sum of its costs', () => {
  const form = { ...blankReimbursement(), ticketMoney: '1100.1', oilMoney: '2200.2' }
  // `toBe` leaves no room for the binary rounding error that plain addition of such decimals can
  // bring.
  expect(buildReimbursementBody(form).sumMoney).toBe(3300.3)
})

test('stored expense lines keep their order, each head once with all its money and under its present label', () => {
  const line = (expenseType: number, expenseMoney: string) => ({
    label: 'Old',
    expenseType,
    content: '',
    expenseMoney,
  })
  // The two lines of type 4 join in the place of the first, 1 + 3 = 4. Type 8 lies beyond the five
  // heads, so it keeps its stored label.
  expect(normalizeExpenseLines([line(4, '1'), line(2, '2'), line(4, '3'), line(8, '4')])).toMatchObject([
    { label: '汽车维修类', expenseMoney: '4' },
    { label: '清洁物品类', expenseMoney: '2' },
    { label: 'Old', expenseMoney: '4' },
  ])
})

/**
 * Builds a receipt from bare amounts: item types count from 0, pay types from 1. The `totalMoney`
 * of 99 matches none of the sums below, so a result that relied on it instead of the items would
 * show up.
 */
const receipt = (charged: string[], paid: string[]): VoucherForm => ({
  ...blankVoucher(operator),
  orderId,
  totalMoney: 99,
  payVoucherDetails: charged.map((projectMoney, projectType) => ({
    label: '',
    projectType,
    projectContent: '',
    projectMoney,
  })),
  payDetails: paid.map((amount, index) => ({ label: '', payType: index + 1, amount, currency: 'JPY' })),
})

const MISMATCH = '收款金额与总金额不一致'

// A lone pay type with no amount passes, but no pay type at all does not. An empty item counts for
// nothing: 4000 + 1000 matches 3000 + 2000. In the last row the sums differ too, yet the negative
// amount is reported first.
test.each([
  [[], [], undefined],
  [['5000'], [], MISMATCH],
  [['5000'], [''], undefined],
  [['4000', '', '1000'], ['3000', '2000'], undefined],
  [['1100.1', '2200.2'], ['3000', '300.3'], undefined],
  [['3300.3'], ['1100.1', '2200.2'], undefined],
  [['5000'], ['3000', '1000'], MISMATCH],
  [['5000'], ['5000', '-500'], '收款金额不能为负数'],
])('a receipt for %j paid as %j stops at %s', (charged, paid, text) => {
  expect(firstFailure(voucherChecks, receipt(charged, paid))?.text).toBe(text)
})

test('a receipt is sent with the sum of its items, which a lone pay type takes whole', () => {
  // The '7' entered for the only pay type gives way to the full 4000 + 1000.
  expect(buildVoucherBody(receipt(['4000', '1000'], ['7']))).toMatchObject({
    totalMoney: 5000,
    payDetails: [{ amount: 5000 }],
  })
})

// Each row answers one more question than the checks have passed so far, except '-5', which fails
// like a missing amount.
test.each<[Partial<RefundForm>, string]>([
  [{}, '请输入订单号'],
  [{ orderId }, '请输入正确的退款金额'],
  [{ orderId, totalMoney: '-5' }, '请输入正确的退款金额'],
  [{ orderId, totalMoney: '5' }, '请选择退款方式'],
  [{ orderId, totalMoney: '5', refundType: 1 }, '请输入退款原因'],
  [{ orderId, totalMoney: '5', refundType: 1, refundReason: '未使用' }, '请上传退款凭证'],
])('a refund of %o stops at %s', (fields, text) => {
  expect(firstFailure(refundChecks, { ...blankRefund(operator), ...fields })?.text).toBe(text)
})
