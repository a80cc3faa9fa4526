/*
 * Registers the 'order-return' form family and its invoice photo route. A save checks the order
 * and the money and fills in times, and creating a record completes the return on the order.
 */
import type { Api } from '../core/api.ts'
import { refuse } from '../core/reply.ts'
import { defineFamily, type FormFamily } from '../forms/family.ts'
import { completeHandover, requireOrder } from '../orders/lifecycle.ts'
import { checkMoney, currentRecord, serveInvoicePhotos, sumOf } from './common.ts'
import { seedReturns } from './returnSeed.ts'

export const returns: FormFamily = defineFamily({
  name: 'order-return',
  formType: 2,
  seed: seedReturns,
  beforeSave(call, stored) {
    const { tenant, body } = call
    const order = requireOrder(tenant, body.orderId)
    // Skipped for an edit, which would otherwise be stopped by its own record.
    if (!stored && currentRecord(returns, call)) refuse('该订单已有还车记录')
    const charged = sumOf(body.returnDetails, 'projectMoney') + Number(body.fuelCosts) + Number(body.etcMoney)
    checkMoney(call, charged - Number(body.discountMoney), stored)
    // One key photo or a list of them ends up as one comma-separated string. The pick-up time
    // comes from the order, with the planned start standing in when no real one is set.
    return {
      carKey: [body.carKey].flat().join(','),
      pickUpTime: order.realStartTime || order.startTime,
      realReturnTime: body.returnTime,
    }
  },
  afterCreate: (row, { tenant }) => completeHandover(tenant, row.orderId, 'return', String(row.returnTime)),
})

export const returnRoutes = (api: Api) => serveInvoicePhotos(api, returns)
