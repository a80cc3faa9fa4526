import { computed, proxyRefs, shallowRef } from 'vue'
import { getReturnInvoiceByReturnFormId } from '@/api/form/returnInvoiceApi'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { FormStatus } from '@/domain/form/record'
import {
  getFormalInvoiceRecipientName,
  getInvoicePdfUrl,
  type FormalInvoice,
} from '@/domain/handover/formalInvoice'
import type { ReturnForm } from '@/domain/handover/types'
import { tr } from '@/locales'
import { can } from '@/utils/permission'
import { previewRemoteFile } from '@/utils/remoteFilePreview'
import { orIfRefused } from '@/utils/request'
import { useRecordOrder } from '../../handover/parts/useRecordOrder'

/** The formal invoice of the return on show, and what the user may do about it. */
export function useFormalInvoice(record: () => ReturnForm | null) {
  /** Undefined until the server has answered; null only once it has said that there is none. */
  const invoice = shallowRef<FormalInvoice | null>()
  const { orderDetail, syncOrderDetail } = useRecordOrder({ silentErrorToast: true })
  const { state, load: reload } = useRecordLoad(
    () => orIfRefused(getReturnInvoiceByReturnFormId(record()?.id ?? ''), null),
    ({ data }) => (invoice.value = data ?? null),
  )

  function load() {
    void reload()
    void syncOrderDetail(record()?.orderId)
  }

  function onApplied() {
    invoice.value = undefined
    void reload()
  }

  function download() {
    const { id, orderId } = record() ?? {}
    void previewRemoteFile(getInvoicePdfUrl(invoice.value), {
      loadingTitle: tr('打开中'),
      emptyMessage: tr('暂无发票PDF'),
      errorMessage: tr('打开发票PDF失败'),
      conversationId: `formal-invoice-${id || orderId || 'return'}`,
      fileName: `${invoice.value?.invoiceNo || orderId || 'formal-invoice'}.pdf`,
      fileType: 'pdf',
    })
  }

  return proxyRefs({
    invoice,
    isRefused: computed(() => state.value === 'empty'),
    hasFailed: computed(() => state.value === 'failed'),
    canCreate: computed(() => {
      const isApproved = Number(record()?.status) === FormStatus.approved
      const hasNone = state.value === 'ready' && invoice.value === null
      return isApproved && hasNone && can('form.returnInvoice.create')
    }),
    canDownload: computed(() => getInvoicePdfUrl(invoice.value) !== ''),
    recipientName: computed(() => getFormalInvoiceRecipientName(orderDetail.value, record())),
    load,
    reload,
    onApplied,
    download,
  })
}

export type FormalInvoiceState = ReturnType<typeof useFormalInvoice>
