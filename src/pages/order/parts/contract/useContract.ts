import { reactive, shallowRef } from 'vue'
import { getOrderDetail } from '@/api/order'
import { defineContext } from '@/composables/defineContext'
import { useBookedEquipment } from '@/composables/order/useBookedEquipment'
import { blankContract, contractOptions } from '@/domain/order/legacyContract'
import type { RentalOrder } from '@/domain/order/record'
import { onLoad } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { useLatest } from '@/utils/latest'

export const [provideContract, useContract] = defineContext('contract', () => {
  const orderDetail = shallowRef<RentalOrder | null>()
  const { booked, fetchPreselectEquipments } = useBookedEquipment()
  const latest = useLatest()

  onLoad(({ id }) =>
    latest.run(getOrderDetail(id), ({ data }) => {
      orderDetail.value = data
      // The preselection is only for reference; the contract does without it.
      if (data?.orderId) void attempt(fetchPreselectEquipments(data.orderId, { silentErrorToast: true }))
    }),
  )

  return { orderDetail, booked, params: reactive(blankContract()), options: contractOptions() }
})
