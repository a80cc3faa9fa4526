import { shallowRef } from 'vue'
import { getOrderPreselectEquipments } from '@/api/equipmentApi'
import type { PreselectLine } from '@/domain/order/equipment'
import type { CallOptions } from '@/utils/request'

export interface Booked {
  preselect: PreselectLine[]
  packageOut: string
}

/** The equipment that came with the order: what the customer added and the platform's package. */
export function useBookedEquipment() {
  const booked = shallowRef<Booked>({ preselect: [], packageOut: '' })

  async function fetchPreselectEquipments(orderId?: string | null, options?: CallOptions) {
    const { data } = await getOrderPreselectEquipments(orderId, options)
    const reply = Array.isArray(data) ? { preselect: data, packageOut: '' } : data
    booked.value = {
      preselect: Array.isArray(reply?.preselect) ? reply.preselect : [],
      packageOut: reply?.packageOut || '',
    }
  }

  return { booked, fetchPreselectEquipments }
}
