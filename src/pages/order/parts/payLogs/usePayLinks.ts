/*
 * Turns a listed payment into one that can be paid, then copies its link or draws it as a code.
 * Both actions go through `getPayable`, which checks the permission and has an expired link
 * renewed. A renewed payment also takes the old row's place in the list, so the next action starts
 * from it.
 */
import { ref, shallowRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { PagedList } from '@/composables/usePagedList'
import { useQrCode } from '@/composables/useQrCode'
import { amountText, isExpired, type PaymentOrder } from '@/domain/order/payment'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { serverNow } from '@/utils/clock'
import { copyPayLink, renewPayLink } from '@/utils/order/payLink'
import { guard } from '@/utils/permission'

/** Hands out the links of listed payments, as text or as a code, and never one that has expired. */
export function usePayLinks(list: PagedList<PaymentOrder>) {
  const { run } = useBusy()
  const { image: qrCodeImage, draw } = useQrCode()
  const qrCodePopupShow = ref(false)
  const qrCodePayment = shallowRef<PaymentOrder>()

  async function regenerate(payment: PaymentOrder) {
    const { amount: amountValue, currency, orderId, description, remark } = payment
    const news = await renewPayLink({ amountValue, currency, orderId, description, remark }, payment)
    if (!news.paymentUrl) {
      // Another payment may have been paid in its place.
      if (news.status) void list.refresh()
      return undefined
    }
    // Fields of the answer win over the old ones; what it leaves out keeps its listed value.
    const renewed = { ...payment, ...news }
    list.replaceAt(list.rows.indexOf(payment), renewed)
    return renewed
  }

  async function getPayable(payment: PaymentOrder) {
    if (!guard('order.payLink.create')) return undefined
    // Expiry is measured against `serverNow`, not the device's own clock.
    return isExpired(payment, serverNow()) ? regenerate(payment) : payment
  }

  async function createQrCode(payment: PaymentOrder) {
    const payable = await getPayable(payment)
    if (!payable?.paymentUrl) return
    qrCodePayment.value = payable
    // The popup opens before the drawing is done, so a failure has to close it again.
    qrCodePopupShow.value = true
    try {
      await draw(payable.paymentUrl, { label: amountText(payment) })
    } catch (error) {
      console.error('[payLogs]', error)
      qrCodePopupShow.value = false
      showToast(tr('二维码生成失败'))
    }
  }

  return {
    qrCodeImage,
    qrCodePopupShow,
    qrCodePayment,
    // `copyPayLink` gets the promise itself, so it is called before any renewal has finished.
    copyLink: (payment: PaymentOrder) => run(() => copyPayLink(getPayable(payment))),
    createQrCode: (payment: PaymentOrder) => run(() => createQrCode(payment)),
  }
}
