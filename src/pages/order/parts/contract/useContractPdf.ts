import { useTemplateRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { RentalOrder } from '@/domain/order/record'
import { resolvePdfOutputFileName } from '@/domain/pdf/fileName'
import { unsentReason } from '@/domain/upload/summary'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { nowText } from '@/utils/clock'
import { screenToPdf } from '@/utils/pdf/render'
import { savePdfAsFile } from '@/utils/pdf/save'
import { guard } from '@/utils/permission'
import type { useContract } from './useContract'

/** Turns the element `contract`, however it is filled in, into a PDF named after the order. */
export function useContractPdf({ orderDetail, photos }: ReturnType<typeof useContract>) {
  const page = usePage()
  const contract = useTemplateRef<HTMLElement>('contract')
  const { run } = useBusy()

  async function render(element: HTMLElement, order: RentalOrder) {
    try {
      const pdf = await withLoading(tr('生成PDF中...'), () => screenToPdf(element))
      const fileName = resolvePdfOutputFileName(order.orderId, nowText())
      console.info('[pickCar] beforeSavePDF', fileName)
      if (await savePdfAsFile(pdf, fileName)) console.info('[pickCar] successSavePDF', fileName)
    } catch (error) {
      console.error('PDF print failed:', error)
      showToast(tr('PDF生成失败'))
    }
    console.info('[pickCar] renderOver')
  }

  /** Says what the PDF would lack. */
  function isIncomplete() {
    for (const [field, items] of Object.entries(photos)) {
      const reason = unsentReason(items)
      if (!reason) continue
      page.scrollToAnchor(field)
      showToast(reason, { mask: true })
      return true
    }
    return false
  }

  async function submit() {
    const element = contract.value
    const order = orderDetail.value
    if (!element || !guard('order.operate')) return
    if (!order) return showToast(tr('订单还未加载，无法生成PDF'))
    if (!isIncomplete()) await run(() => render(element, order))
  }

  return { submit }
}
