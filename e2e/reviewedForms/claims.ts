/*
 * Describes the forms about money for the tests that run over `claimForms`. `fill` enters what
 * `created` expects as the complete request body, and `shown` lists texts the reviewer must find.
 * `edit` then changes the rejected record, and `edited` names just the fields of the update worth
 * checking. Amounts typed in a field mostly travel as strings, while computed or reloaded ones are
 * numbers, so the quotes in the expected values matter.
 */
import { expect } from '@playwright/test'
import { orderNumber } from '../../sandbox/orders/seed.ts'
import { addPhotos, answer, choose, input, tick } from '../support/formSteps.ts'
import type { ReviewedForm } from './reviewedForm.ts'
import { aTime, ofOrder, operator, order, photoIn } from './values.ts'

export const commission: ReviewedForm = {
  kind: 'commission',
  collection: 'order-commission',
  query: { ...order, type: '2' },
  // The types are sent in the order of ticking, '4' for 外洗车 before '2' for 还车, although the detail
  // page shows them the other way round.
  async fill(app) {
    await tick(app, '外洗车')
    await tick(app, '还车')
    await addPhotos(app, '洗车凭证')
    await input(app, '提成总金额').fill('2500')
  },
  created: {
    ...ofOrder,
    type: '2',
    commissionType: ['4', '2'],
    commissionPhoto: photoIn('commission'),
    commissionMoney: '2500',
    createTime: aTime,
    remark: null,
  },
  shown: ['还车（車を返却する） 外洗车（洗車場）', '2500JPY', '暂无备注'],
  // Ticking again clears the box, which leaves ['2'].
  edit: (app) => tick(app, '外洗车'),
  edited: { commissionType: ['2'], commissionMoney: 2500 },
}

export const reimbursement: ReviewedForm = {
  kind: 'reimbursement',
  collection: 'order-reimbursement',
  query: { ...order, type: '1' },
  async fill(app) {
    await input(app, '乘车票').fill('1000')
    await addPhotos(app, '车票凭证')
    await input(app, '加油报销').fill('700')
    await addPhotos(app, '加油凭证')
    await input(app, '报销人').fill('別の人')
    // 1000 + 700, summed by the form. Lowering the fuel to 500 in the edit must bring the sum to
    // 1500.
    await expect(input(app, '此单报销总计')).toHaveValue('1700')
  },
  created: {
    ...ofOrder,
    type: '1',
    ticketMoney: '1000',
    ticketPhoto: photoIn('reimbursement'),
    oilMoney: '700',
    oilPhoto: photoIn('reimbursement'),
    parkingMoney: null,
    parkingPhoto: [],
    otherMoney: null,
    otherPhoto: [],
    otherRemark: null,
    ticketDate: null,
    sumMoney: 1700,
    remark: null,
  },
  shown: ['1700 JPY', '停车报销无', '停车费凭证'],
  edit: (app) => input(app, '加油报销').fill('500'),
  edited: { oilMoney: '500', sumMoney: 1500 },
}

export const expense: ReviewedForm = {
  kind: 'expense',
  collection: 'day-expense',
  query: {},
  // No order is involved, hence the empty query. The repair row has a text and the cleaning row
  // none, which is sent as ''.
  async fill(app) {
    await tick(app, '汽车维修类')
    await input(app, '汽车维修类 请输入项目').fill('ワイパー')
    await input(app, '汽车维修类 金额').fill('300')
    await tick(app, '清洁物品类')
    await input(app, '清洁物品类 金额').fill('1200')
    await addPhotos(app, '报销凭证')
  },
  created: {
    id: null,
    carId: null,
    carNumber: null,
    expenseDetails: [
      { label: '汽车维修类', expenseType: 4, content: 'ワイパー', expenseMoney: '300' },
      { label: '清洁物品类', expenseType: 2, content: '', expenseMoney: '1200' },
    ],
    expenseTotalMoney: 1500,
    expensePhoto: photoIn('expense'),
    createTime: aTime,
    expenseDate: null,
    remark: null,
  },
  shown: ['ワイパー', '1500 JPY'],
  // Clearing the repair row has to take its 300 out of the total as well, so the 1100 of the other
  // row is all that remains.
  async edit(app) {
    await tick(app, '汽车维修类')
    await input(app, '清洁物品类 金额').fill('1100')
  },
  edited: { expenseDetails: [{ expenseType: 2, expenseMoney: '1100' }], expenseTotalMoney: 1100 },
}

const application: ReviewedForm = {
  kind: 'settlement',
  collection: 'settlement',
  query: { type: '3' },
  async fill(app) {
    await choose(app, '结算对象', '佐藤 美咲')
    await input(app, '金额').fill('2000')
  },
  created: {
    id: null,
    type: '3',
    createTime: aTime,
    reviewerUserId: 2,
    reviewerNickName: '佐藤 美咲',
    totalMoney: '2000',
    remark: null,
  },
  shown: ['2000JPY'],
  // Changes nothing and just waits for the form to load, so the update carries the stored amount,
  // now a number.
  edit: (app) => expect(app.screen.getByRole('heading', { name: '个人报销结算申请' })).toBeVisible(),
  // Whoever decided has become the payee.
  edited: { totalMoney: 2000, reviewerUserId: 3 },
}

const receipt: ReviewedForm = {
  kind: 'voucher',
  collection: 'voucher',
  query: order,
  async fill(app) {
    await tick(app, '租金类')
    await input(app, '租金类 请输入项目').fill('延長')
    await input(app, '租金类 金额').fill('5000')
    await tick(app, '保险类')
    await input(app, '保险类 金额').fill('900')
    await expect(input(app, '总金额')).toHaveValue('5900')
    // Clears the insurance row again. Its 900 must leave the total, 5900 back to 5000, and the row
    // must not be sent; the two payments then match with 2000 + 3000.
    await tick(app, '保险类')
    await tick(app, 'QR')
    await tick(app, '现金 cash')
    await input(app, 'QR').fill('2000')
    await input(app, '现金 cash').fill('3000')
  },
  created: {
    ...ofOrder,
    ...operator,
    formType: 13,
    payVoucherDetails: [{ label: '租金类', projectType: 0, projectContent: '延長', projectMoney: '5000' }],
    totalMoney: 5000,
    payDetails: [
      { label: 'QR', payType: 2, amount: '2000', currency: 'JPY' },
      { label: '现金 cash', payType: 1, amount: '3000', currency: 'JPY' },
    ],
    payPhoto: [],
  },
  shown: ['租金类：延長', '现金 cash：3000JPY', '5000JPY'],
  // Clears QR, and cash as the one row left takes the whole 5000.
  edit: (app) => tick(app, 'QR'),
  edited: { payDetails: [{ payType: 1, amount: 5000 }] },
  editButton: '完成',
  keepsStatus: true,
}

const refund: ReviewedForm = {
  kind: 'refund',
  collection: 'refund',
  query: order,
  async fill(app) {
    // The order comes from the address of a new form and is locked there. The edit, by contrast,
    // can move the refund to another order.
    await expect(input(app, '订单号')).not.toBeEditable()
    await input(app, '退款金额').fill('1500')
    await answer(app, '退款方式', '韩国账号')
    await input(app, '退款原因').fill('早期返却')
    await addPhotos(app, '退款凭证')
  },
  created: {
    ...ofOrder,
    ...operator,
    totalMoney: 1500,
    refundType: 7,
    refundReason: '早期返却',
    refundPhoto: photoIn('refund'),
    remark: null,
  },
  shown: ['韩国账号', '早期返却', '1500JPY'],
  edit: (app) => input(app, '订单号').fill(orderNumber(14)),
  edited: { orderId: orderNumber(14), totalMoney: 1500 },
  keepsStatus: true,
}

/**
 * A form left out of this list gets no test, even if it is exported above.
 */
export const claimForms = [commission, reimbursement, expense, application, receipt, refund]
