/*
 * Registers the 'order-change' form family and its invoice photo route. A save checks the order,
 * the new car and the money in turn, and once a record is created its car is put on the order.
 */
import type { Api } from '../core/api.ts'
import { refuse } from '../core/reply.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily } from '../forms/family.ts'
import { requireOrder, swapCar } from '../orders/lifecycle.ts'
import { seedChanges } from './changeSeed.ts'
import { checkMoney, serveInvoicePhotos } from './common.ts'

export const changes = defineFamily({
  name: 'order-change',
  formType: 12,
  seed: seedChanges,
  beforeSave(call, stored) {
    const { tenant, body } = call
    requireOrder(tenant, body.orderId)
    const newCar = cars(tenant).find(body.changeCarId) ?? refuse('新车辆不存在')
    // The app sends typed amounts as text.
    const etcMoney = Number(body.etcMoney)
    const addProjectMoney = Number(body.addProjectMoney)
    // An amount that is not a number makes the sum NaN, which equals no total, so checkMoney
    // refuses it unless total and payments match the stored record.
    checkMoney(call, etcMoney + addProjectMoney, stored)
    return { etcMoney, addProjectMoney, changeCarId: newCar.id, changeCarNumber: newCar.carNumber }
  },
  // Tied to creation, so the swap does not belong to the save checks above, which also serve
  // edits.
  afterCreate: (row, { tenant }) => swapCar(tenant, row.orderId, row.changeCarId),
})

export const changeRoutes = (api: Api) => serveInvoicePhotos(api, changes)
