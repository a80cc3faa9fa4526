import { useTemplateRef, type Ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { RentalOrder } from '@/domain/order/record'
import { resolvePdfOutputFileName } from '@/domain/pdf/fileName'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { nowText } from '@/utils/clock'
import { screenToPdf } from '@/utils/pdf/render'
import { savePdfAsFile } from '@/utils/pdf/save'
import { guard } from '@/utils/permission'

/** Turns the element `contract`, however it is filled in, into a PDF named after the order. */
export function useContractPdf(order: Ref<RentalOrder | null | undefined>) {
  const contract = useTemplateRef<HTMLElement>('contract')
  const { run } = useBusy()

  async function render(element: HTMLElement) {
    try {
      const pdf = await withLoading(tr('生成PDF中...'), () => screenToPdf(element))
      const fileName = resolvePdfOutputFileName(order.value?.orderId ?? '', nowText())
      console.info('[pickCar] beforeSavePDF', fileName)
      if (await savePdfAsFile(pdf, fileName)) console.info('[pickCar] successSavePDF', fileName)
    } catch (error) {
      console.error('PDF print failed:', error)
      showToast(tr('PDF生成失败'))
    }
    console.info('[pickCar] renderOver')
  }

  async function submit() {
    const element = contract.value
    if (element && guard('order.operate')) await run(() => render(element))
  }

  return { submit }
}
