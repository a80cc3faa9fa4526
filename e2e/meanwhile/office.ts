import { expect } from '@playwright/test'
import type { App } from '../support/app.ts'
import { decide, input } from '../support/formSteps.ts'
import type { TestOffice } from '../support/office.ts'
import { answerDialog, button, buttonWith } from '../support/screen.ts'
import { MOVED, type Race } from './race.ts'

/** Another car and a later return. */
const moved = { carId: 2, carNumber: '成田 300 わ 56-78', endTime: '2099-01-01 10:00:00' }

const setDeduction = (office: TestOffice) =>
  office.patch('orders', 1, { isResponsible: 1, cancelMoney: 7700 })

export async function noteLateCustomer(app: App) {
  await button(app, '订单变更').click()
  await input(app, '订单备注').fill('客人晚到')
}

export async function enterDispatchDays(app: App) {
  await button(app, /^3\s*天$/)
    .first()
    .click()
  await input(app, '派单天数').fill('7')
}

export const officeRaces: Race[] = [
  {
    name: "a claim's approval, while its filer raises it",
    account: 'reviewer',
    route: '/pages/form/reimbursement/detail?id=1',
    before: (office) => office.patch('order-reimbursement', 1, { status: 0 }),
    meanwhile: (office) => office.patch('order-reimbursement', 1, { oilMoney: 99_000 }),
    send: (app) => decide(app, '通过'),
    call: 'POST /form/order-reimbursement/reviewer',
    says: MOVED,
    shows: '99000 JPY',
  },
  {
    name: "a claim's approval, while only its age is told anew",
    account: 'reviewer',
    route: '/pages/form/reimbursement/detail?id=1',
    before: (office) =>
      office.patch('order-reimbursement', 1, {
        status: 0,
        updateTime: '2026-05-03 10:00:00',
        age: '3分钟前',
      }),
    meanwhile: (office) => office.patch('order-reimbursement', 1, { age: '4分钟前' }),
    send: (app) => decide(app, '通过'),
    call: 'POST /form/order-reimbursement/reviewer',
    arrives: { status: 2, age: '4分钟前' },
  },
  {
    name: "an order's change, while a colleague moves it to another car",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    fill: noteLateCustomer,
    meanwhile: (office) => office.patch('orders', 1, { ...moved, status: 2 }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/order/update',
    arrives: { orderNotes: '客人晚到', ...moved, status: 2 },
  },
  {
    name: "an order's cancellation, while a colleague sets another deduction",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    before: setDeduction,
    fill: (app) => button(app, '订单取消').click(),
    meanwhile: (office) => office.patch('orders', 1, { ...moved, cancelMoney: 5000 }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/order/cancelOrder',
    says: MOVED,
  },
  {
    name: "an order's cancellation, while a colleague moves it to another car",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    before: setDeduction,
    fill: (app) => button(app, '订单取消').click(),
    meanwhile: (office) => office.patch('orders', 1, moved),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/order/cancelOrder',
    arrives: { ...moved, isResponsible: 1, cancelMoney: 7700 },
  },
  {
    name: "an order's cancellation, while its car is handed over",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    before: setDeduction,
    fill: (app) => button(app, '订单取消').click(),
    meanwhile: (office) => office.patch('orders', 1, { status: 2 }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/order/cancelOrder',
    says: MOVED,
  },
  {
    name: "an order's deletion, while its car is handed over",
    account: 'manager',
    route: '/pages/mine/order/detail?id=1',
    fill: (app) => button(app, '删除').click(),
    meanwhile: (office) => office.patch('orders', 1, { status: 2 }),
    send: (app) => answerDialog(app, '确定'),
    call: 'DELETE /car/order/*',
    says: MOVED,
  },
  {
    name: "a garage's dispatch days, while its dispatch is switched off",
    account: 'manager',
    route: '/pages/mine/delivery/index',
    fill: enterDispatchDays,
    meanwhile: (office) => office.patch('garages', 1, { grabbingStatus: '0' }),
    send: (app) => button(app, '确定').click(),
    call: 'PUT /app/garage',
    arrives: { id: 1, grabbingDays: '7', grabbingStatus: '0' },
  },
  {
    name: "a car's fix, while the car goes to repair",
    account: 'manager',
    route: '/pages/mine/car/detail?id=6',
    async fill(app) {
      await button(app, '修正车台番号').click()
      await input(app, '车台番号').fill('KF2P-1')
    },
    meanwhile: (office) => office.patch('cars', 6, { status: 5 }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /car/manager/update',
    arrives: { engineNumber: 'KF2P-1', status: 5 },
  },
  {
    name: "a remark on a car's status, while the car goes to repair",
    account: 'manager',
    route: '/pages/mine/car/edit_status?id=6',
    fill: (app) => input(app, '备注').fill('鍵は事務所'),
    meanwhile: (office) => office.patch('cars', 6, { status: 5 }),
    send: (app) => button(app, '更新状态').click(),
    call: 'PUT /car/manager/update',
    arrives: { remark: '鍵は事務所', status: 5 },
  },
  {
    name: "a remark on a car's status, while a colleague enters another, and once more",
    account: 'manager',
    route: '/pages/mine/car/edit_status?id=6',
    fill: (app) => input(app, '备注').fill('鍵は事務所'),
    meanwhile: (office) => office.patch('cars', 6, { remark: '洗車済み' }),
    async send(app) {
      await button(app, '更新状态').click()
      await app.expectToast(MOVED)
      await app.settle()
      await button(app, '更新状态').click()
    },
    call: 'PUT /car/manager/update',
    arrives: { remark: '鍵は事務所' },
  },
  {
    name: "an order's remark, while a colleague notes a deposit",
    route: '/pages/order/orderDetail?id=3',
    async fill(app) {
      await button(app, '添加备注').click()
      await expect(input(app, '现场备注')).toHaveValue(/^右后门有旧划痕/)
      await input(app, '现场备注').fill('右后门已修')
    },
    meanwhile: (office) => office.patch('orders', 3, { onSiteNotes: '押金已收5000' }),
    send: (app) => button(app, '确认').click(),
    call: 'PUT /app/order/updateOnSiteNodes',
    shows: '现场备注已更新为“押金已收5000”，请核对后再确认',
  },
  {
    name: "a payment link's renewal, while the customer pays",
    account: 'manager',
    route: '/pages/order/payLogs?orderId=MV260841007',
    meanwhile: (office) => office.patch('paymentOrders', 5, { status: 1 }),
    send: (app) => buttonWith(app, '重新生成').click(),
    call: 'POST /api/payment/createPaymentOrder',
    says: '款项已变为“支付成功”，未生成新链接',
  },
]
