import { normalizeOrder } from '@/domain/order/normalize'
import type { RentalOrder } from '@/domain/order/record'
import { isRecord, type Id } from '@/domain/values'
import type { Checked } from '@/utils/checked'
import { http, type CallOptions, type PageResult } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'

export type OrderPage = PageResult<RentalOrder> & { statisticsOrderVo?: unknown }

/** The server's own wrapping of the page is kept, and shows the same rows. */
function withSameRows(data: unknown, rows: RentalOrder[]) {
  if (!isRecord(data)) return data
  const lists = ['list', 'records'].filter((name) => Array.isArray(data[name]))
  return { ...data, ...Object.fromEntries(lists.map((name) => [name, rows])) }
}

/** `orderQuType` decides the task of rows that name none. */
export async function requestOrders(
  url: string,
  params: object,
  orderQuType?: number | null,
  options?: CallOptions,
): Promise<OrderPage> {
  const reply = await http.page<object>(url, { params, ...options })
  const rows = reply.rows.map((row) => normalizeOrder(row, orderQuType))
  return { ...reply, rows, data: withSameRows(reply.data, rows) }
}

/** `data` is null for an unknown order. Where it was asked for by its record's `id`, the lists then drop its row. */
export function requestOrder(url: string, { id, ...options }: CallOptions & { id?: Id } = {}) {
  const read = http.record<object>(url, options).then((reply) => ({
    ...reply,
    data: reply.data && normalizeOrder(reply.data),
  }))
  return tellLists('order', read, ({ data }) => ({ id: data?.id ?? id, item: data }))
}

/** Stores an order. `outcome` is what the server makes of it, beside what it is sent. */
export const putOrder = (
  url: string,
  order: Checked<RentalOrder>,
  outcome?: Partial<RentalOrder>,
  options?: CallOptions,
) => tellLists('order', http.put(url, order, options), { id: order.id, item: { ...order, ...outcome } })
