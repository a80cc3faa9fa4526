import { computed, reactive } from 'vue'
import { getOrderPreselectEquipments } from '@/api/equipmentApi'
import { getOrderDetail, getOrderDetailByOrderId } from '@/api/order'
import { onSeenAgain } from '@/composables/onSeenAgain'
import { useOrderConversation } from '@/composables/order/useOrderConversation'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { buildCustomerPackageOut } from '@/domain/order/equipment'
import { tr } from '@/locales'
import { withLoading } from '@/platform/feedback'
import { onLoad, usePage } from '@/platform/pages'
import { quietly } from '@/utils/request'

/** The order that the page's query names, by number or else by id, with its equipment and its conversation. */
export function useOrderDetail() {
  const { query } = usePage()
  const order = useRecordLoad(
    async (options) => {
      const byNumber = query.orderId && getOrderDetailByOrderId(query.orderId, options)
      return (await (byNumber || getOrderDetail(query.id, options))).data
    },
    (_order, before) => {
      if (!before && orderNumber.value) void equipment.load()
      void conversation.loadOrderConversationEntry(before && quietly)
    },
  )
  const orderNumber = computed(() => (order.record.value?.orderId || query.orderId || '').trim())
  const equipment = useRecordLoad((options) => getOrderPreselectEquipments(orderNumber.value, options))
  const conversation = useOrderConversation(() => orderNumber.value, { joinAware: true })

  /** The order's own equipment texts win over those of the preselection. */
  const detail = computed(() => {
    const { data } = equipment.record.value ?? {}
    if (!order.record.value || !data || Array.isArray(data)) return order.record.value
    const { packageOut, customerPackageOut } = order.record.value
    const lines = Array.isArray(data.preselect) ? data.preselect : []
    return {
      ...order.record.value,
      packageOut: packageOut || data.packageOut || '',
      customerPackageOut: customerPackageOut || data.customerPackageOut || buildCustomerPackageOut(lines),
    }
  })

  const getDetail = () => withLoading(tr('加载中'), order.load)

  function showRemark(onSiteNotes: string) {
    order.record.value &&= { ...order.record.value, onSiteNotes }
    void getDetail()
  }

  onLoad(getDetail)
  onSeenAgain(order.readAgain)
  onSeenAgain(equipment.readAgain)

  return {
    equipmentState: equipment.state,
    loadEquipment: equipment.load,
    detail,
    state: order.state,
    getDetail,
    orderNumber,
    conversation: reactive(conversation),
    showRemark,
  }
}
