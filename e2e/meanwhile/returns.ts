import { addPhotos, tick } from '../support/formSteps.ts'
import { confirmOrder, inspectCar, paid } from '../support/handoverSteps.ts'
import type { Race } from './race.ts'

export const returnRaces: Race[] = [
  {
    name: 'return, while the debt of its pick-up grows',
    route: '/pages/form/return_car/save?order_id=MV260841003',
    async fill(app) {
      await confirmOrder(app)
      await inspectCar(app)
      await tick(app, '回收欠款')
      await tick(app, '现金')
      await addPhotos(app, '收款凭证')
    },
    meanwhile: (office) => office.patch('order-pick-up', 7, { payDetails: [paid(6, 9000)] }),
    call: 'POST /form/order-return/create',
    arrives: { totalMoney: 1500, payDetails: [paid(1, 1500)] },
  },
]
