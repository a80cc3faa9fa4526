import type { Api, Call } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { demoAccounts, type AccountName } from '../core/staff.ts'
import { FormStatus, type FormFamily, type FormRow } from '../forms/family.ts'

export const sumOf = (rows: unknown, field: string): number =>
  Array.isArray(rows) ? rows.reduce((sum, row) => sum + Number(row[field] || 0), 0) : 0

/** The latest record of the order that the call names, unless it was reversed. */
export const currentRecord = ({ records }: FormFamily, { tenant, body }: Call) =>
  records(tenant).rows.findLast((row) => row.orderId === body.orderId && row.status !== FormStatus.reversed)

const moneyOf = ({ totalMoney, payDetails }: Record<string, unknown>) =>
  JSON.stringify([totalMoney, payDetails])

/** `charged` is what the record's lines come to. Money that was filed so before is taken back as it is. */
export function checkMoney({ body }: Call, charged: number, stored?: FormRow) {
  if (stored && moneyOf(stored) === moneyOf(body)) return
  if (charged !== Number(body.totalMoney)) refuse('费用明细总额与应收金额不一致')
  if (sumOf(body.payDetails, 'amount') !== Number(body.totalMoney)) refuse('收款明细总额与应收金额不一致')
}

/** Invoice photos are attached by order number, to the order's latest record of the family. */
export function serveInvoicePhotos(api: Api, family: FormFamily) {
  const { name, records } = family
  api.post(`/form/${name}/addInvoice`, [`form:${name}:create`, `form:${name}:update`], (call) => {
    const { id } = currentRecord(family, call) ?? refuse('记录不存在')
    records(call.tenant).update(id, { invoicePhoto: call.body.invoicePhoto })
    return ok()
  })
}

const payLabels: Record<number, string> = { 1: '现金 cash', 2: 'QR', 3: 'POS机', 6: '客户欠款' }

/** For seeds: the entries and the total of amounts given by pay type. */
export function paidAs(amounts: Record<number, number>) {
  const payDetails = Object.entries(amounts).map(([type, amount]) => {
    return { label: payLabels[Number(type)], payType: Number(type), amount, currency: 'JPY' }
  })
  return { payDetails, totalMoney: sumOf(payDetails, 'amount') }
}

/** For seeds: the account of an order's driver. */
export const accountOf = (userId: number | null) =>
  (Object.keys(demoAccounts) as AccountName[]).find((name) => demoAccounts[name].id === userId) ?? 'driver'
