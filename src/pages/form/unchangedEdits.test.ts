import { describe, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { blankExpense } from '@/domain/claim/expense'
import { blankRefund } from '@/domain/claim/refund'
import { blankReimbursement } from '@/domain/claim/reimbursement'
import { blankVoucher } from '@/domain/claim/voucher'
import { blankChange } from '@/domain/handover/change'
import { blankPickUp } from '@/domain/handover/pickUp'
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
import PickUpPage from './get_car/update.vue'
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
  ...blankChange(),
  changeTime: time,
  changeType: 0,
  changeCarId: 3,
  etcNumber: '101',
  changeEtcNumber: '102',
  etcMoney: 0,
  etcCardPhoto: photos,
  changeEtcCardPhoto: photos,
  payPhoto: photos,
}
const change: Kind = [ChangePage, 'change_id', swap]
const inspected = {
  ...blankReturn(),
  returnTime: time,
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
const handedOver = {
  ...blankPickUp(),
  realPickUpTime: time,
  pickUpTime: time,
  returnTime: '2026-03-03 10:20:00',
  documents: photos,
  vehicle: 'Intact',
  photo: photos,
  isFullOil: 1,
  glassPhoto: photos,
  etcNumber: '101',
  etcCardPhoto: photos,
  oilPhoto: photos,
  payPhoto: photos,
  sign: 'a.jpg',
}
const pickUp: Kind = [PickUpPage, 'get_car_id', handedOver]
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

const seat = {
  projectType: 1,
  equipmentName: 'Seat',
  money: 1100,
  valuationType: 1,
  num: 1,
  totalMoney: 1100,
}
const recall: Kind = [ChangePage, 'change_id', { ...swap, changeType: '99', isAddProject: '0' }]

/** Saves the record without a change. Answers what was sent, or else what the user was told. */
async function saveUnchanged([page, idKey, filled]: Kind, fields: object): Promise<unknown> {
  const wallet = { user: { id: 4, settableCashMoney: 99_000 } }
  const record = { ...filled, id: 7, status: 0, orderId: 'A1', carId: 2, ...fields }
  const calls = fakeServer(({ line }) => {
    if (line.includes('permission-info')) return { code: 0, data: wallet }
    if (line.includes('/car/order/by/deleted')) return { code: 0, data: null }
    if (line.includes('/car/order/by')) return { code: 0, data: { id: 1, orderId: 'A1', carId: 2 } }
    return { code: 0, data: /\/get\?|\/7$/.test(line) ? record : { list: [] } }
  })
  const { wrapper } = await openTestPage(
    `/edit?${idKey}=7&order_id=${record.orderId}`,
    () => {},
    () => h(page),
  )
  await vi.waitFor(() => expect(wrapper.find('[data-anchor]').exists()).toBe(true))
  const submit = wrapper.findAll('button').find((button) => /^(修改|提交|完成)$/.test(button.text()))
  await submit?.trigger('click')
  const sent = () => calls.find(({ line }) => line.startsWith('PUT'))?.body ?? toastText()
  await vi.waitFor(() => expect(sent()).toBeTruthy())
  return sent()
}

test.each<[string, Kind, object]>([
  ['a receipt without items', receipt, { totalMoney: 5000, payDetails: [pay(1, 5000)] }],
  ['a receipt above its items', receipt, { payVoucherDetails: [item], totalMoney: 8500, payDetails: split }],
  ['a closed accident', closedAccident, { accidentMoney: '5000', payDetails: [pay(1, 3000)] }],
  ['a return with a surcharge', carReturn, { discountMoney: -300, totalMoney: 300 }],
  [
    'a return with fuel paid back',
    carReturn,
    { isFullOil: 0, fuelCosts: -300, etcMoney: 900, totalMoney: 600 },
  ],
  ['a return with a free fee', carReturn, { returnDetails: [{ ...item, projectMoney: 0 }], totalMoney: 0 }],
  ['a pick-up with an add-on in two lines', pickUp, { pickUpDetails: [seat, seat], totalMoney: 2200 }],
  ['a change of car of a type of its own', recall, { changeTypeName: 'Recall' }],
  ['a commission', commission, { commissionMoney: '1500.50' }],
  ['a reimbursement', reimbursement, { oilMoney: '1000.5', sumMoney: 1200 }],
  ['an expense', expense, { expenseDetails: [line], expenseTotalMoney: 200 }],
  ['a refund', refund, { totalMoney: 1100.5 }],
  ['a ticket', ticket, { fineMoney: '3000.00' }],
  ['a repair', repair, { repairMoney: '3000.00' }],
  ['a refund taken back', refund, { totalMoney: -1100 }],
  ["a settlement above today's balance", settlement, { operUserId: 4, totalMoney: 200_000 }],
  ["a colleague's settlement", settlement, { totalMoney: 5000 }],
])('%s that is saved unchanged keeps its money', async (_, kind, money) => {
  expect(await saveUnchanged(kind, money)).toMatchObject(money)
})

test('a rejected settlement has let its amount go, and is held against the balance again', async () => {
  const rejected = { operUserId: 4, status: 3, totalMoney: 200_000 }
  expect(await saveUnchanged(settlement, rejected)).toBe('结算金额不能大于可结算金额')
})

test.each([
  ['a pick-up', pickUp],
  ['a return', carReturn],
])('%s can be edited after its order was deleted', async (_, kind) => {
  const order = { orderId: 'deleted' }
  expect(await saveUnchanged(kind, order)).toMatchObject(order)
})

describe.each<[string, Kind, totalField: string]>([
  ['receipt', receipt, 'totalMoney'],
  ['accident', accident, 'accidentMoney'],
  ['change of car', change, 'totalMoney'],
  ['return', carReturn, 'totalMoney'],
  ['pick-up', pickUp, 'totalMoney'],
])('the payments of a %s that is saved unchanged', (_, kind, totalField) => {
  test.each([
    ['in part', [pay(1, 500)]],
    ['in two parts', [pay(1, 500), pay(2, 100)]],
    ['without an amount', [pay(1, null)]],
    ['with a zero', [pay(1, 1000), pay(2, 0)]],
    ['with an empty amount', [pay(1, 1000), pay(2, null)]],
    ['with a part paid back', [pay(1, 2500), pay(2, -300)]],
    ['too much', [pay(1, '3000.50')]],
    ['never', []],
  ])('stand as they are: %s', async (__, payDetails) => {
    const money = { [totalField]: 2200, payDetails }
    expect(await saveUnchanged(kind, money)).toMatchObject(money)
  })

  test('are one for each pay type', async () => {
    const doubled = [pay(1, 1200), pay(2, 0), { ...pay(1, '1000'), payType: '1' }]
    const sent = await saveUnchanged(kind, { [totalField]: 2200, payDetails: doubled })
    expect(sent).toMatchObject({ [totalField]: 2200, payDetails: [pay(1, 2200), pay(2, 0)] })
  })
})
