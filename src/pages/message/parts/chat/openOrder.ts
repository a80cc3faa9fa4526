import { textOf } from '@/domain/im/wire'
import { buildRoute } from '@/platform/pages'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'

/** The number comes from a card that anybody may have written. */
export function openOrder(orderId: unknown) {
  if (!guard('order.view') || !textOf(orderId)) return
  void tab.navigateTo(buildRoute('/pages/order/orderDetail', { orderId: textOf(orderId) }))
}
