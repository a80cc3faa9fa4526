import { decide, input } from '../support/formSteps.ts'
import { paid } from '../support/handoverSteps.ts'
import { button } from '../support/screen.ts'
import { enterDispatchDays, noteLateCustomer } from './office.ts'
import { MOVED, type Race } from './race.ts'

const damage = { label: '损伤赔付', projectType: 3, projectContent: '后保险杠', projectMoney: 50_000 }
const damageFee = { returnDetails: [damage], totalMoney: 50_000, payDetails: [paid(1, 50_000)] }

/** A first save that fails must not switch the comparison off: one for each kind of write. */
export const secondSaves: Race[] = [
  {
    name: "a reviewed form's second save, after a colleague has raised the claim",
    route: '/pages/form/reimbursement/save?reimbursement_id=1',
    before: (office) => office.patch('order-reimbursement', 1, { status: 0 }),
    fill: (app) => input(app, '备注').fill('领收证另附'),
    first: 'abort',
    meanwhile: (office) => office.patch('order-reimbursement', 1, { oilMoney: 99_000 }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/order-reimbursement/update',
    arrives: { oilMoney: 99_000 },
  },
  {
    name: "a return's second save, after a colleague has filed a damage fee",
    route: '/pages/form/return_car/update?id=3&order_id=MV260841015',
    fill: (app) => input(app, '备注').fill('钥匙两把'),
    first: 'lose-reply',
    meanwhile: (office) => office.patch('order-return', 3, damageFee),
    call: 'PUT /form/order-return/update',
    arrives: { remark: '钥匙两把', ...damageFee },
  },
  {
    name: "a bill's second save, after a colleague has changed its customer",
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=out&id=1',
    fill: (app) => input(app, '单据备注').fill('期限切れ'),
    first: 'abort',
    meanwhile: (office) => office.patch('erp-stock-out', 1, { customerId: 2 }),
    send: (app) => button(app, '保存修改').click(),
    call: 'PUT /erp/stock-out/update',
    arrives: { remark: '期限切れ', customerId: 2 },
  },
  {
    name: "an order's second change, after a colleague has set another deposit",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    fill: noteLateCustomer,
    first: 'lose-reply',
    meanwhile: (office) => office.patch('orders', 1, { settlementMoney: 99_000 }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/order/update',
    arrives: { orderNotes: '客人晚到', settlementMoney: 99_000 },
  },
  {
    name: "a second remark on a car's status, after the car has gone to repair",
    account: 'manager',
    route: '/pages/mine/car/edit_status?id=6',
    fill: (app) => input(app, '备注').fill('鍵は事務所'),
    first: 'abort',
    meanwhile: (office) => office.patch('cars', 6, { status: 5 }),
    send: (app) => button(app, '更新状态').click(),
    call: 'PUT /car/manager/update',
    arrives: { remark: '鍵は事務所', status: 5 },
  },
  {
    name: "a second save of a garage's dispatch days, after its dispatch was switched off",
    account: 'manager',
    route: '/pages/mine/delivery/index',
    first: 'abort',
    meanwhile: (office) => office.patch('garages', 1, { grabbingStatus: '0' }),
    async send(app) {
      await enterDispatchDays(app)
      await button(app, '确定').click()
    },
    call: 'PUT /app/garage',
    arrives: { id: 1, grabbingDays: '7', grabbingStatus: '0' },
  },
  {
    name: "a schedule's second save, after it was put off elsewhere",
    account: 'manager',
    route: '/pages/message/schedule-edit?id=6',
    fill: (app) => input(app, '标题').fill('洗車'),
    first: 'lose-reply',
    meanwhile: (office) => office.patch('schedules', 6, { priority: 2 }),
    send: (app) => button(app, '保存').click(),
    call: 'PUT /admin/schedule',
    arrives: { title: '洗車', priority: 2 },
  },
  {
    name: "a profile's second save, after its nickname was changed on another device",
    route: '/pages/mine/info/edit',
    fill: (app) => input(app, '手机号码').fill('13912345678'),
    first: 'lose-reply',
    meanwhile: (office) => office.patch('staff', 4, { nickname: '田中 ケン', avatar: '/profile/ken.png' }),
    call: 'PUT /system/user/profile/update',
    arrives: { phonenumber: '13912345678', nickName: '田中 ケン', avatar: '/profile/ken.png' },
  },
  {
    name: 'a second decision, after the filer has raised the claim',
    account: 'reviewer',
    route: '/pages/form/reimbursement/detail?id=1',
    before: (office) => office.patch('order-reimbursement', 1, { status: 0 }),
    first: 'abort',
    meanwhile: (office) => office.patch('order-reimbursement', 1, { oilMoney: 99_000 }),
    send: (app) => decide(app, '通过'),
    call: 'POST /form/order-reimbursement/reviewer',
    says: MOVED,
    shows: '99000 JPY',
  },
]
