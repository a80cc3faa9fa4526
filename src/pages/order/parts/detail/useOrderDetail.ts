import { computed, reactive, shallowRef } from 'vue'
import { getOrderPreselectEquipments } from '@/api/equipmentApi'
import { getOrderDetail, getOrderDetailByOrderId } from '@/api/order'
import { useOrderConversation } from '@/composables/order/useOrderConversation'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { buildCustomerPackageOut } from '@/domain/order/equipment'
import type { RentalOrder } from '@/domain/order/record'
import { tr } from '@/locales'
import { withLoading } from '@/platform/feedback'
import { onLoad, usePage } from '@/platform/pages'

/** The order that the page's query names, by number or else by id, with its equipment and its conversation. */
export function useOrderDetail() {
  const { query } = usePage()
  const detail = shallowRef<RentalOrder>()
  const orderNumber = computed(() => (detail.value?.orderId || query.orderId || '').trim())
  const conversation = useOrderConversation(() => orderNumber.value, { joinAware: true })

  /** The order's own equipment texts win over those of the preselection. */
  const { state: equipmentState, load: loadEquipment } = useRecordLoad(
    () => getOrderPreselectEquipments(orderNumber.value),
    ({ data }) => {
      const order = detail.value
      if (!order || !data || Array.isArray(data)) return
      const lines = Array.isArray(data.preselect) ? data.preselect : []
      detail.value = {
        ...order,
        packageOut: order.packageOut || data.packageOut || '',
        customerPackageOut:
          order.customerPackageOut || data.customerPackageOut || buildCustomerPackageOut(lines),
      }
    },
  )

  const { state, load } = useRecordLoad(
    async () => {
      const read = query.orderId ? getOrderDetailByOrderId(query.orderId) : getOrderDetail(query.id)
      return (await read).data
    },
    (order) => {
      detail.value = order
      if (orderNumber.value) void loadEquipment()
      void conversation.loadOrderConversationEntry()
    },
  )
  const getDetail = () => withLoading(tr('加载中'), load)

  function showRemark(onSiteNotes: string) {
    detail.value &&= { ...detail.value, onSiteNotes }
    void getDetail()
  }

  onLoad(getDetail)

  return {
    equipmentState,
    loadEquipment,
    detail,
    state,
    getDetail,
    orderNumber,
    conversation: reactive(conversation),
    showRemark,
  }
}
