import { answer, input } from '../support/formSteps.ts'
import { paid } from '../support/handoverSteps.ts'
import type { Race } from './race.ts'

export const pickUpRaces: Race[] = [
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
