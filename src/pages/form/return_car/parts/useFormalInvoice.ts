import { computed, proxyRefs, shallowRef } from 'vue'
import { getReturnInvoiceByReturnFormId } from '@/api/form/returnInvoiceApi'
import { FormStatus } from '@/domain/form/record'
import {
  getFormalInvoiceRecipientName,
  getInvoicePdfUrl,
  type FormalInvoice,
} from '@/domain/handover/formalInvoice'
import type { ReturnForm } from '@/domain/handover/types'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { attempt } from '@/utils/attempt'
import { useLatest } from '@/utils/latest'
import { can } from '@/utils/permission'
import { previewRemoteFile } from '@/utils/remoteFilePreview'
import { useRecordOrder } from '../../handover/parts/useRecordOrder'

async function findInvoice(id?: Id | null): Promise<FormalInvoice | null> {
  const reply = id ? (await attempt(getReturnInvoiceByReturnFormId(id))).value : null
  // A refused lookup may hide an invoice, so it counts as one of which nothing is known.
  return Array.isArray(reply?.data) ? {} : (reply?.data ?? null)
}

/** The formal invoice of the return on show, and what the user may do about it. */
export function useFormalInvoice(record: () => ReturnForm | null) {
  /** Undefined until the server has answered. */
  const invoice = shallowRef<FormalInvoice | null>()
  const { orderDetail, syncOrderDetail } = useRecordOrder({ silentErrorToast: true })
  const latest = useLatest()

  const reload = () => latest.run(findInvoice(record()?.id), (found) => (invoice.value = found))

  function load() {
    void reload()
    void syncOrderDetail(record()?.orderId)
  }

  /** No second application is offered while the first is being read back. */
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
    canCreate: computed(() => {
      const isApproved = Number(record()?.status) === FormStatus.approved
      return isApproved && invoice.value === null && can('form.returnInvoice.create')
    }),
    canDownload: computed(() => getInvoicePdfUrl(invoice.value) !== ''),
    recipientName: computed(() => getFormalInvoiceRecipientName(orderDetail.value, record())),
    load,
    onApplied,
    download,
  })
}

export type FormalInvoiceState = ReturnType<typeof useFormalInvoice>
