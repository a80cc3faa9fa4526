import { shallowRef } from 'vue'
import { getOrderByDetail } from '@/api/order'
import { useLatest } from '@/composables/useLatest'
import type { RentalOrder } from '@/domain/order/record'
import { attempt } from '@/utils/attempt'
import type { CallOptions } from '@/utils/request'

/** The order of the record on show. The record is drawn without it, so a failed lookup leaves none. */
export function useRecordOrder(options?: CallOptions) {
  const orderDetail = shallowRef<RentalOrder | null>(null)
  const latest = useLatest()

  async function findOrder(orderId?: string | null) {
    return orderId ? (await attempt(getOrderByDetail(orderId, options))).value : null
  }

  const syncOrderDetail = (orderId?: string | null) =>
    latest.run(findOrder(orderId), (reply) => (orderDetail.value = reply?.data ?? null))

  return { orderDetail, syncOrderDetail }
}
