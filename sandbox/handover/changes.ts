import type { Api } from '../core/api.ts'
import { refuse } from '../core/reply.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily } from '../forms/family.ts'
import { requireOrder, swapCar } from '../orders/lifecycle.ts'
import { seedChanges } from './changeSeed.ts'
import { checkPayments, serveInvoicePhotos } from './common.ts'

export const changes = defineFamily({
  name: 'order-change',
  formType: 12,
  seed: seedChanges,
  beforeSave(call) {
    const { tenant, body } = call
    requireOrder(tenant, body.orderId)
    const newCar = cars(tenant).find(body.changeCarId) ?? refuse('新车辆不存在')
    // The app sends typed amounts as text.
    const etcMoney = Number(body.etcMoney)
    const addProjectMoney = Number(body.addProjectMoney)
    if (etcMoney + addProjectMoney !== body.totalMoney) refuse('费用明细总额与应收金额不一致')
    checkPayments(call)
    return { etcMoney, addProjectMoney, changeCarId: newCar.id, changeCarNumber: newCar.carNumber }
  },
  afterCreate: (row, { tenant }) => swapCar(tenant, row.orderId, row.changeCarId),
})

export const changeRoutes = (api: Api) => serveInvoicePhotos(api, changes)
