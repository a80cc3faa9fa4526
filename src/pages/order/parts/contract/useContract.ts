import { reactive, shallowReactive, shallowRef } from 'vue'
import { getOrderDetail } from '@/api/order'
import { defineContext } from '@/composables/defineContext'
import { useBookedEquipment } from '@/composables/order/useBookedEquipment'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { blankContract, contractOptions, type ContractPhotoField } from '@/domain/order/legacyContract'
import type { RentalOrder } from '@/domain/order/record'
import { onLoad, usePage } from '@/platform/pages'

export const [provideContract, useContract] = defineContext('contract', () => {
  const { query } = usePage()
  const orderDetail = shallowRef<RentalOrder>()
  const { booked, fetchPreselectEquipments } = useBookedEquipment()

  const { state: orderState, load: loadOrder } = useRecordLoad(
    async () => (await getOrderDetail(query.id)).data,
    (order) => {
      orderDetail.value = order
      // The preselection is only for reference; the contract does without it.
      if (order.orderId) void fetchPreselectEquipments(order.orderId, { silentErrorToast: true })
    },
  )
  onLoad(loadOrder)

  return {
    orderDetail,
    orderState,
    loadOrder,
    booked,
    params: reactive(blankContract()),
    /** Why a photo field is not whole yet. */
    unsent: shallowReactive<Partial<Record<ContractPhotoField, string>>>({}),
    options: contractOptions(),
  }
})
