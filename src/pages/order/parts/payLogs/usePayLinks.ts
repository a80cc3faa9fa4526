import { ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { PagedList } from '@/composables/usePagedList'
import { useQrCode } from '@/composables/useQrCode'
import { amountText, isExpired, type PaymentOrder } from '@/domain/order/payment'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { serverNow } from '@/utils/clock'
import { copyPayLink, requestPayLink } from '@/utils/order/payLink'
import { guard } from '@/utils/permission'

/** Hands out the links of listed payments, as text or as a code, and never one that has expired. */
export function usePayLinks(list: PagedList<PaymentOrder>) {
  const { run } = useBusy()
  const { image: qrCodeImage, draw } = useQrCode()
  const qrCodePopupShow = ref(false)

  async function regenerate(payment: PaymentOrder) {
    const { amount: amountValue, currency, orderId, description, remark } = payment
    const news = await withLoading(tr('链接已过期，重新生成中...'), () =>
      requestPayLink({ amountValue, currency, orderId, description, remark }, payment),
    )
    list.replaceAt(list.rows.indexOf(payment), { ...payment, ...news })
    return news.paymentUrl
  }

  async function getValidPaymentUrl(payment: PaymentOrder) {
    if (!guard('order.payLink.create')) return undefined
    return isExpired(payment, serverNow()) ? run(() => regenerate(payment)) : payment.paymentUrl
  }

  async function copyLink(payment: PaymentOrder) {
    const url = await getValidPaymentUrl(payment)
    if (url) await copyPayLink(url)
  }

  async function createQrCode(payment: PaymentOrder) {
    const url = await getValidPaymentUrl(payment)
    if (!url) return
    qrCodePopupShow.value = true
    try {
      await draw(url, { label: amountText(payment) })
    } catch (error) {
      console.error('[payLogs]', error)
      qrCodePopupShow.value = false
      showToast(tr('二维码生成失败'))
    }
  }

  return { qrCodeImage, qrCodePopupShow, copyLink, createQrCode }
}
