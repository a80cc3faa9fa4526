import { reactive, shallowReactive, shallowRef } from 'vue'
import { getOrderDetail } from '@/api/order'
import { defineContext } from '@/composables/defineContext'
import { useBookedEquipment } from '@/composables/order/useBookedEquipment'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { blankContract, contractOptions, type ContractPhotoField } from '@/domain/order/legacyContract'
import type { RentalOrder } from '@/domain/order/record'
import type { UploadItem } from '@/domain/upload/items'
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
    /** What each photo field shows, with the photos that are still on their way. */
    photos: shallowReactive<Partial<Record<ContractPhotoField, UploadItem[]>>>({}),
    options: contractOptions(),
  }
})
