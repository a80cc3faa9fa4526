import { shallowRef } from 'vue'
import { getOrderPreselectEquipments } from '@/api/equipmentApi'
import type { PreselectLine } from '@/domain/order/equipment'
import { attempt } from '@/utils/attempt'
import type { CallOptions } from '@/utils/request'

export interface Booked {
  preselect: PreselectLine[]
  packageOut: string
  /** Set when it could not be read. */
  retry?: () => Promise<void>
}

/** The equipment that came with the order: what the customer added and the platform's package. */
export function useBookedEquipment() {
  const booked = shallowRef<Booked>({ preselect: [], packageOut: '' })

  /** Never rejects: whoever shows the order does without it. */
  async function fetchPreselectEquipments(orderId?: string | null, options?: CallOptions) {
    const { ok, value } = await attempt(getOrderPreselectEquipments(orderId, options))
    const data = value?.data
    const reply = Array.isArray(data) ? { preselect: data, packageOut: '' } : data
    booked.value = {
      preselect: Array.isArray(reply?.preselect) ? reply.preselect : [],
      packageOut: reply?.packageOut || '',
      retry: ok ? undefined : () => fetchPreselectEquipments(orderId, options),
    }
  }

  return { booked, fetchPreselectEquipments }
}
