import type { App } from '../support/app.ts'
import { addPhotos, input, tick } from '../support/formSteps.ts'
import { confirmOrder, fillChange, fillReturn, paid, sendNewTotal } from '../support/handoverSteps.ts'
import { expect } from '../support/index.ts'
import { answerDialog, button, dialog } from '../support/screen.ts'
import type { Race } from './race.ts'

const arrears = (projectMoney: number) => ({
  label: '回收欠款',
  projectType: 5,
  projectContent: '',
  projectMoney,
})

const NEW_FORM = '/pages/form/return_car/save?order_id=MV260841003'

async function collectDebt(app: App) {
  await fillReturn(app)
  await tick(app, '回收欠款')
  await tick(app, '现金')
  await addPhotos(app, '收款凭证')
}

export const returnRaces: Race[] = [
  {
    name: 'return, while the debt of its pick-up grows',
    route: NEW_FORM,
    fill: collectDebt,
    meanwhile: (office) => office.patch('order-pick-up', 7, { payDetails: [paid(6, 9000)] }),
    call: 'POST /form/order-return/create',
    arrives: { totalMoney: 1500, payDetails: [paid(1, 1500)] },
  },
  {
    name: 'return, reopened once the debt of its pick-up has grown',
    route: NEW_FORM,
    fill: collectDebt,
    meanwhile: (office) => office.patch('order-pick-up', 7, { payDetails: [paid(6, 9000)] }),
    async send(app) {
      await app.open(NEW_FORM)
      await confirmOrder(app)
      await sendNewTotal(app, 9000)
    },
    call: 'POST /form/order-return/create',
    arrives: { totalMoney: 9000, payDetails: [paid(1, 9000)] },
  },
  {
    name: 'return, while the office gives its order another car',
    route: NEW_FORM,
    fill: fillReturn,
    meanwhile: (office) => office.patch('orders', 3, { carId: 24 }),
    call: 'POST /form/order-return/create',
    arrives: { carId: 3 },
  },
  {
    name: "return's edit, after the debt that it collected has grown and its order has got another car",
    route: '/pages/form/return_car/update?id=3&order_id=MV260841015',
    async before(office) {
      await office.patch('order-return', 3, { returnDetails: [arrears(2200)] })
      await office.patch('order-pick-up', 4, { payDetails: [paid(6, 9000)] })
      await office.patch('orders', 15, { carId: 24 })
    },
    fill: (app) => input(app, '备注').fill('钥匙两把'),
    meanwhile: (office) => office.patch('order-pick-up', 4, { payDetails: [paid(6, 9900)] }),
    call: 'PUT /form/order-return/update',
    arrives: { carId: 15, returnDetails: [arrears(2200)], totalMoney: 2200, payDetails: [paid(1, 2200)] },
  },
  {
    name: 'change of car, while the office gives its order another car',
    route: '/pages/form/change/save?car_id=3',
    fill: fillChange,
    meanwhile: (office) => office.patch('orders', 3, { carId: 25 }),
    call: 'POST /form/order-change/create',
    arrives: { orderId: 'MV260841003', carId: '3', changeCarId: 24 },
  },
  {
    name: "change of car's edit, paid in part, while its order gets another car and a colleague attaches an invoice",
    route: '/pages/form/change/save?change_id=3',
    before: (office) => office.patch('order-change', 3, { payDetails: [paid(1, 2000)] }),
    fill: (app) => input(app, '备注').fill('钥匙两把'),
    async meanwhile(office) {
      await office.patch('orders', 5, { carId: 25 })
      await office.patch('order-change', 3, { invoicePhoto: ['invoice.jpg'] })
    },
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/order-change/update',
    arrives: { carId: 27, totalMoney: 5140, payDetails: [paid(1, 2000)], invoicePhoto: ['invoice.jpg'] },
  },
  {
    name: 'invoice photo, while a colleague attaches another',
    account: 'admin',
    route: '/pages/form/return_car/detail?id=5',
    async fill(app) {
      await button(app, '操作').click()
      await button(app, '上传发票').click()
      await app.choosePhotos(button(dialog(app), '从相册选择'))
      await expect(button(dialog(app), '删除')).toBeVisible()
    },
    meanwhile: (office) => office.patch('order-return', 5, { invoicePhoto: ['invoice.jpg'] }),
    send: (app) => answerDialog(app, '提交'),
    call: 'POST /form/order-return/addInvoice',
    arrives: { invoicePhoto: ['invoice.jpg', expect.stringContaining('images/up/')] },
  },
  {
    name: 'formal invoice, while a colleague applies for it',
    route: '/pages/form/return_car/detail?id=5',
    async fill(app) {
      await button(app, '操作').click()
      await button(app, '新增电子发票').click()
      await button(app, '请选择项目名称').click()
      await app.screen.getByRole('option', { name: 'ETC利用料' }).click()
      await button(app, '确定').click()
      await input(app, '含税总金额').fill('4680')
    },
    meanwhile: (office) =>
      office.call('manager', 'POST /form/returnInvoice/apply', {
        returnFormId: 5,
        items: [{ amount: 8980 }],
      }),
    call: 'POST /form/returnInvoice/apply',
    says: '当前不可新增电子发票',
    shows: '8980 JPY',
  },
]
