import { expect } from '@playwright/test'
import { demoAccounts } from '../../sandbox/core/staff.ts'
import { addPhotos, choose, input } from '../support/formSteps.ts'
import { paid } from '../support/handoverSteps.ts'
import { button } from '../support/screen.ts'
import { MOVED, type Race } from './race.ts'

export const formRaces: Race[] = [
  {
    name: 'settlement, while the balance grows',
    route: '/pages/form/settle/save?type=3',
    fill: (app) => choose(app, '结算对象', '佐藤 美咲'),
    meanwhile: (office) =>
      office.patch('staff', demoAccounts.driver.id, { settableReimbursementMoney: 9900 }),
    call: 'POST /form/settlement/create',
    arrives: { totalMoney: 5280 },
  },
  {
    name: "a reviewed form's edit, while the record is approved",
    route: '/pages/form/parking/save?parking_id=4',
    fill: (app) => input(app, '备注').fill('4階 C-01'),
    meanwhile: (office) => office.patch('parking', 4, { status: 2 }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/parking/update',
    says: MOVED,
  },
  {
    name: "a reviewed form's edit, opened after its record was approved behind the detail page",
    route: '/pages/form/parking/detail?id=4',
    meanwhile: (office) => office.patch('parking', 4, { status: 2 }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/parking/update',
    shows: '该记录已审核通过，提交后需重新审核',
  },
  {
    name: "a reviewed form's edit, while a colleague moves the car to another place",
    route: '/pages/form/parking/save?parking_id=4',
    fill: (app) => input(app, '备注').fill('4階 C-01'),
    meanwhile: (office) => office.patch('parking', 4, { parkingAddress: '成田空港 P2' }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/parking/update',
    arrives: { remark: '4階 C-01', parkingAddress: '成田空港 P2', status: expect.any(Number) },
  },
  {
    name: "a reviewed form's edit, while a colleague rewords the same remark",
    route: '/pages/form/parking/detail?id=4',
    async fill(app) {
      await button(app, '修改').click()
      await input(app, '备注').fill('4階 C-01')
    },
    meanwhile: (office) => office.patch('parking', 4, { remark: '屋上' }),
    async send(app) {
      await button(app, '修改').click()
      await app.expectToast(MOVED)
      await app.page.goBack()
    },
    call: 'PUT /form/parking/update',
    shows: '屋上',
  },
  {
    name: "a reviewed form's edit, while the office adds a claim number",
    route: '/pages/form/parking/save?parking_id=4',
    fill: (app) => input(app, '备注').fill('4階 C-01'),
    meanwhile: (office) => office.patch('parking', 4, { claimNumber: 'C-9' }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/parking/update',
    arrives: { remark: '4階 C-01', claimNumber: 'C-9' },
  },
  {
    name: "a colleague's settlement, while the balance of whoever corrects it grows",
    account: 'manager',
    route: '/pages/form/settle/save?id=4',
    before: (office) => office.patch('staff', demoAccounts.manager.id, { settableExpenseMoney: 700 }),
    fill: (app) => input(app, '备注').fill('分两次交'),
    meanwhile: (office) => office.patch('staff', demoAccounts.manager.id, { settableExpenseMoney: 9900 }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/settlement/update',
    arrives: { totalMoney: 2140, remark: '分两次交' },
  },
  {
    name: "a settlement's new amount, while a colleague names another payee",
    route: '/pages/form/settle/save?id=4',
    fill: (app) => input(app, '金额').fill('2000'),
    meanwhile: (office) => office.patch('settlement', 4, { reviewerUserId: 9, reviewerNickName: '高橋' }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/settlement/update',
    says: MOVED,
  },
  {
    name: 'registration, while a claim that it lists is raised',
    route: '/pages/form/settlement/index',
    meanwhile: (office) => office.patch('day-expense', 2, { expenseTotalMoney: 9900 }),
    call: 'POST /form/settlement/create',
    arrives: { expenseIds: [4, 2], getMoney: 12_380 },
  },
  {
    name: "receipt's edit, for more than its items, while its order gets another car",
    account: 'admin',
    route: '/pages/form/voucher/index?voucher_id=1',
    before: (office) => office.patch('voucher', 1, { totalMoney: 5500, payDetails: [paid(1, 5500)] }),
    meanwhile: (office) => office.patch('orders', 14, { carId: 24 }),
    send: (app) => button(app, '完成').click(),
    call: 'PUT /form/voucher',
    arrives: { totalMoney: 5500, payDetails: [paid(1, 5500)] },
  },
  {
    name: "an accident's closing, paid in part, while its order gets another car",
    account: 'admin',
    route: '/pages/form/accident/save?accident_id=1',
    before: (office) =>
      office.patch('order-accident', 1, { payDetails: [paid(2, 8000)], feeInvoice: ['invoice.jpg'] }),
    fill: (app) => addPhotos(app, '维修明细'),
    meanwhile: (office) => office.patch('orders', 13, { carId: 24 }),
    send: (app) => button(app, '完成').click(),
    call: 'PUT /form/order-accident/update',
    arrives: { accidentMoney: 20_000, payDetails: [paid(2, 8000)] },
  },
  {
    name: "an accident's closing, which approves it, while a colleague raises its amount",
    account: 'admin',
    route: '/pages/form/accident/save?accident_id=1',
    before: (office) => office.patch('order-accident', 1, { feeInvoice: ['invoice.jpg'] }),
    fill: (app) => addPhotos(app, '维修明细'),
    meanwhile: (office) => office.patch('order-accident', 1, { accidentMoney: 99_000 }),
    send: (app) => button(app, '完成').click(),
    call: 'PUT /form/order-accident/update',
    says: MOVED,
  },
]
