import type { Api, Call } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { defineFamily, Status, type FormFamily } from '../forms/family.ts'
import { completeHandover, requireOrder } from '../orders/lifecycle.ts'
import { seedPickUps } from './pickUpSeed.ts'

const sumOf = (rows: unknown, field: string): number =>
  Array.isArray(rows) ? rows.reduce((sum, row) => sum + Number(row[field] || 0), 0) : 0

const currentRecord = ({ records }: FormFamily, { tenant, body }: Call) =>
  records(tenant).rows.findLast((row) => row.orderId === body.orderId && row.status !== Status.reversed)

export const pickUps: FormFamily = defineFamily({
  name: 'order-pick-up',
  formType: 1,
  seed: seedPickUps,
  beforeSave(call, stored) {
    const { tenant, body } = call
    requireOrder(tenant, body.orderId)
    if (!stored && currentRecord(pickUps, call)) refuse('该订单已有取车记录')
    const total = Number(body.totalMoney)
    if (sumOf(body.pickUpDetails, 'totalMoney') !== total + Number(body.discountMoney)) {
      refuse('附加项目明细总额与应收金额不一致')
    }
    if (sumOf(body.payDetails, 'amount') !== total) refuse('收款明细总额与应收金额不一致')
    return undefined
  },
  afterCreate: (row, { tenant }) =>
    completeHandover(tenant, row.orderId, 'pickUp', String(row.realPickUpTime)),
})

/** Invoice photos are attached by order number, to the order's latest record of the family. */
export function serveInvoicePhotos(api: Api, family: FormFamily) {
  const { name, records } = family
  api.post(`/form/${name}/addInvoice`, [`form:${name}:create`, `form:${name}:update`], (call) => {
    const { id } = currentRecord(family, call) ?? refuse('记录不存在')
    records(call.tenant).update(id, { invoicePhoto: call.body.invoicePhoto })
    return ok()
  })
}

export const pickUpRoutes = (api: Api) => serveInvoicePhotos(api, pickUps)
