/*
 * Registers the 'order-pick-up' form family and its invoice photo route. A save must name a known
 * order and balanced money, and creating a record completes the pick-up on that order.
 */
import type { Api } from '../core/api.ts'
import { refuse } from '../core/reply.ts'
import { defineFamily, type FormFamily } from '../forms/family.ts'
import { completeHandover, requireOrder } from '../orders/lifecycle.ts'
import { checkMoney, currentRecord, serveInvoicePhotos, sumOf } from './common.ts'
import { seedPickUps } from './pickUpSeed.ts'

export const pickUps: FormFamily = defineFamily({
  name: 'order-pick-up',
  hasOrderLookup: true,
  formType: 1,
  seed: seedPickUps,
  beforeSave(call, stored) {
    const { tenant, body } = call
    requireOrder(tenant, body.orderId)
    // Asked only without a stored row, since an edit would otherwise find its own record. A
    // reversed pick-up does not block a new one.
    if (!stored && currentRecord(pickUps, call)) refuse('该订单已有取车记录')
    checkMoney(call, sumOf(body.pickUpDetails, 'totalMoney') - Number(body.discountMoney), stored)
    return undefined
  },
  afterCreate: (row, { tenant }) =>
    completeHandover(tenant, row.orderId, 'pickUp', String(row.realPickUpTime)),
})

export const pickUpRoutes = (api: Api) => serveInvoicePhotos(api, pickUps)
