import { genderPayLink } from '@/api/order'
import type { PayLinkRequest } from '@/domain/order/payment'
import { tr } from '@/locales'
import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'

/** Makes a payment order. Null, after a toast, when the server gave no link. */
export async function requestPayLink(payment: PayLinkRequest) {
  const { value: reply } = await attempt(genderPayLink(payment))
  if (reply?.paymentUrl) {
    return { paymentUrl: reply.paymentUrl, paymentSessionExpiryTime: reply.paymentSessionExpiryTime }
  }
  showToast(tr('生成支付链接失败'))
  return null
}

export const copyPayLink = (paymentUrl: string) =>
  copyText(paymentUrl).then(
    () => showToast(tr('复制成功'), { icon: 'success' }),
    () => showToast(tr('复制失败')),
  )
