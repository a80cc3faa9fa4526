import { dayAt } from '../../sandbox/core/time.ts'
import type { App } from '../support/app.ts'
import { addPhotos, answer, input, signAsCustomer, tick } from '../support/formSteps.ts'
import {
  confirmOrder,
  explainContract,
  fillProcedures,
  paid,
  sendNewTotal,
} from '../support/handoverSteps.ts'
import type { Race } from './race.ts'

const NEW_FORM = '/pages/form/get_car/save?order_id=MV260841001'

/** A child seat, at 550 yen a day over four days. */
async function fillPickUp(app: App) {
  await confirmOrder(app)
  await fillProcedures(app)
  await tick(app, 'チャイルドシート')
  await tick(app, '现金')
  await addPhotos(app, '收款凭证')
  await explainContract(app)
  await signAsCustomer(app)
}

export const pickUpRaces: Race[] = [
  {
    name: 'pick-up, while its order gets another car and its add-on becomes dearer',
    route: NEW_FORM,
    fill: fillPickUp,
    async meanwhile(office) {
      await office.patch('orders', 1, { carId: 2 })
      await office.patch('equipment', 1, { money: 9900 })
    },
    call: 'POST /form/order-pick-up/create',
    arrives: { carId: 1, totalMoney: 2200, payDetails: [paid(1, 2200)] },
  },
  {
    name: 'pick-up, reopened once its order has been prolonged',
    route: NEW_FORM,
    fill: fillPickUp,
    meanwhile: (office) => office.patch('orders', 1, { endTime: dayAt(5, '18:00') }),
    async send(app) {
      await app.open(NEW_FORM)
      await confirmOrder(app)
      await sendNewTotal(app, 3300)
    },
    call: 'POST /form/order-pick-up/create',
    arrives: { totalMoney: 3300, payDetails: [paid(1, 3300)] },
  },
  {
    name: 'pick-up, while its add-on becomes dearer behind the camera',
    route: NEW_FORM,
    fill: fillPickUp,
    meanwhile: (office) => office.patch('equipment', 1, { money: 600 }),
    async send(app) {
      await app.hide()
      await app.show()
      await sendNewTotal(app, 2400)
    },
    call: 'POST /form/order-pick-up/create',
    arrives: { totalMoney: 2400, payDetails: [paid(1, 2400)] },
  },
  {
    name: "pick-up's edit, while its add-on becomes dearer",
    route: '/pages/form/get_car/update?get_car_id=9&order_id=MV260841011',
    async fill(app) {
      await answer(app, '是否需要ETC卡', '否')
      await input(app, '备注').fill('钥匙两把')
    },
    meanwhile: (office) => office.patch('equipment', 5, { money: 9900 }),
    call: 'PUT /form/order-pick-up/update',
    arrives: { remark: '钥匙两把', totalMoney: 2640, payDetails: [paid(1, 2640)] },
  },
]
