import { useTemplateRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import type { Check } from '@/domain/checks'
import type { RentalOrder } from '@/domain/order/record'
import { resolvePdfOutputFileName } from '@/domain/pdf/fileName'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { nowText } from '@/utils/clock'
import { screenToPdf } from '@/utils/pdf/render'
import { savePdfAsFile } from '@/utils/pdf/save'
import { guard } from '@/utils/permission'
import type { useContract } from './useContract'

type Reasons = Record<string, string | undefined>

/** The PDF would lack what is still on its way. */
const isWhole = (field: string): Check<Reasons> => ({
  fails: (unsent) => !!unsent[field],
  text: (unsent) => unsent[field] ?? '',
  anchor: field,
})

/** Turns the element `contract`, however it is filled in, into a PDF named after the order. */
export function useContractPdf({ orderDetail, unsent }: ReturnType<typeof useContract>) {
  const contract = useTemplateRef<HTMLElement>('contract')
  const findFailure = useFirstFailure()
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

  async function submit() {
    const element = contract.value
    const order = orderDetail.value
    if (!element || !guard('order.operate')) return
    if (!order) return showToast(tr('订单还未加载，无法生成PDF'))
    const failure = findFailure(Object.keys(unsent).map(isWhole), () => ({ ...unsent }))
    if (failure) showToast(failure.text, { mask: true })
    else await run(() => render(element, order))
  }

  return { submit }
}
