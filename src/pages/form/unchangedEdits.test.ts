import { expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { blankExpense } from '@/domain/claim/expense'
import { blankRefund } from '@/domain/claim/refund'
import { blankReimbursement } from '@/domain/claim/reimbursement'
import { blankVoucher } from '@/domain/claim/voucher'
import { blankChange } from '@/domain/handover/change'
import { blankReturn } from '@/domain/handover/returnCar'
import { blankAccident } from '@/domain/incident/accident'
import { fakeServer } from '@/testing/fakeServer'
import { pay } from '@/testing/handover'
import { openTestPage, toastText } from '@/testing/testPage'
import AccidentPage from './accident/save.vue'
import ChangePage from './change/save.vue'
import CommissionPage from './commission/save.vue'
import ExpensePage from './expense/save.vue'
import FinePage from './fine/save.vue'
import MaintenancePage from './maintenance/save.vue'
import RefundPage from './refund/index.vue'
import ReimbursementPage from './reimbursement/save.vue'
import ReturnPage from './return_car/update.vue'
import SettlePage from './settle/save.vue'
import VoucherPage from './voucher/index.vue'

vi.mock('@/platform/location', () => ({ getBestLocation: () => new Promise(() => {}) }))

const time = '2026-03-01 10:20:00'
const photos = ['a.jpg']
const user = { nick: 'Aya', userId: 9 }

/** An edit page, the query key that names its record, and a record that passes the checks but for its money. */
type Kind = [page: Component, idKey: string, filled: object]

const receipt: Kind = [VoucherPage, 'voucher_id', blankVoucher(user)]
const report = {
  ...blankAccident(),
  accidentType: 1,
  accidentTime: time,
  accidentAddress: 'Narita',
  accidentDescription: 'Scratch',
  insuranceType: 1,
  accidentPayType: 1,
  payPhoto: photos,
}
const accident: Kind = [AccidentPage, 'accident_id', report]
const closedAccident: Kind = [AccidentPage, 'accident_id', { ...report, repairDetails: photos }]
const swap = {
  ...blankChange(time),
  changeType: 0,
  changeCarId: 3,
  etcNumber: '101',
  changeEtcNumber: '102',
  etcCardPhoto: photos,
  changeEtcCardPhoto: photos,
  payPhoto: photos,
}
const change: Kind = [ChangePage, 'change_id', swap]
const inspected = {
  ...blankReturn(time),
  vehicle: 'Intact',
  photo: photos,
  isFullOil: 1,
  oilPhoto: photos,
  carKey: 'a.jpg',
  wholeCarGlass: 0,
  glassPhoto: photos,
  payPhoto: photos,
}
const carReturn: Kind = [ReturnPage, 'id', inspected]
const commission: Kind = [CommissionPage, 'commission_id', { commissionType: ['1'] }]
const reimbursement: Kind = [
  ReimbursementPage,
  'reimbursement_id',
  { ...blankReimbursement(), oilPhoto: photos },
]
const expense: Kind = [ExpensePage, 'expense_id', { ...blankExpense(time), expensePhoto: photos }]
const reason = { refundType: 1, refundReason: 'Unused', refundPhoto: photos }
const refund: Kind = [RefundPage, 'refund_id', { ...blankRefund(user), ...reason }]
const ticket: Kind = [FinePage, 'fine_id', { finePhoto: photos }]
const repair: Kind = [
  MaintenancePage,
  'maintenance_id',
  { maintenanceTime: time, repairDetail: 'Oil', isTaking: 1 },
]
const settlement: Kind = [SettlePage, 'id', { type: 1, operUserId: 9, reviewerUserId: 4 }]

const item = { label: '', projectType: 0, projectContent: '', projectMoney: '8100' }
const split = [pay(1, '8000'), pay(2, '100')]
const line = { label: '其他', expenseType: 5, content: '', expenseMoney: '100.50' }
const paidInPart = { etcMoney: 900, totalMoney: 900, payDetails: [pay(1, 500)] }

test.each<[string, Kind, object]>([
  ['a receipt without items', receipt, { totalMoney: 5000, payDetails: [pay(1, 5000)] }],
  ['a receipt above its items', receipt, { payVoucherDetails: [item], totalMoney: 8500, payDetails: split }],
  ['an accident paid in part', accident, { accidentMoney: '5000', payDetails: [pay(1, 3000)] }],
  ['a closed accident', closedAccident, { accidentMoney: '5000', payDetails: [pay(1, 3000)] }],
  ['a change of car paid in part', change, paidInPart],
  ['a return paid in part', carReturn, paidInPart],
  ['a commission', commission, { commissionMoney: '1500.50' }],
  ['a reimbursement', reimbursement, { oilMoney: '1000.5', sumMoney: 1200 }],
  ['an expense', expense, { expenseDetails: [line], expenseTotalMoney: 200 }],
  ['a refund', refund, { totalMoney: 1100.5 }],
  ['a ticket', ticket, { fineMoney: '3000.00' }],
  ['a repair', repair, { repairMoney: '3000.00' }],
  ["a colleague's settlement", settlement, { totalMoney: 5000 }],
])('%s that is saved unchanged keeps its money', async (_, [page, idKey, filled], money) => {
  const wallet = { user: { id: 4, settableCashMoney: 99_000 } }
  const record = { ...filled, ...money, id: 7, status: 0, orderId: 'A1', carId: 2 }
  const calls = fakeServer(({ line }) => {
    if (line.includes('permission-info')) return { code: 0, data: wallet }
    if (line.includes('/car/order/by')) return { code: 0, data: { id: 1, orderId: 'A1', carId: 2 } }
    return { code: 0, data: /\/get\?|\/7$/.test(line) ? record : { list: [] } }
  })
  const { wrapper } = await openTestPage(
    `/edit?${idKey}=7&order_id=A1`,
    () => {},
    () => h(page),
  )
  await vi.waitFor(() => expect(wrapper.find('[data-anchor]').exists()).toBe(true))
  const submit = wrapper.findAll('button').find((button) => /^(修改|提交|完成)$/.test(button.text()))
  await submit?.trigger('click')
  const sent = () => calls.find(({ line }) => line.startsWith('PUT'))?.body ?? toastText()
  await vi.waitFor(() => expect(sent()).toBeTruthy())
  expect(sent()).toMatchObject(money)
})
