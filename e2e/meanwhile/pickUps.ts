import { addPhotos, answer, input, signAsCustomer, tick } from '../support/formSteps.ts'
import { confirmOrder, explainContract, fillProcedures, paid } from '../support/handoverSteps.ts'
import type { Race } from './race.ts'

export const pickUpRaces: Race[] = [
  {
    name: 'pick-up, while its order gets another car and its add-on becomes dearer',
    route: '/pages/form/get_car/save?order_id=MV260841001',
    async fill(app) {
      await confirmOrder(app)
      await fillProcedures(app)
      await tick(app, 'ジュニアシート')
      await tick(app, '现金')
      await addPhotos(app, '收款凭证')
      await explainContract(app)
      await signAsCustomer(app)
    },
    async meanwhile(office) {
      await office.patch('orders', 1, { carId: 2 })
      await office.patch('equipment', 2, { money: 9900 })
    },
    call: 'POST /form/order-pick-up/create',
    arrives: { carId: 1, totalMoney: 1100, payDetails: [paid(1, 1100)] },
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
