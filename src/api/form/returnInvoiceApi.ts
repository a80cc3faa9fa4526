import type {
  FormalInvoice,
  FormalInvoiceApplication,
  InvoiceItemConfig,
} from '@/domain/handover/formalInvoice'
import type { Id } from '@/domain/values'
import { apiPath, request, requestRecord } from '@/utils/request'

export const applyReturnInvoice = (data: FormalInvoiceApplication) =>
  request({ url: '/form/returnInvoice/apply', method: 'post', data })

export const getReturnInvoiceByReturnFormId = (returnFormId: Id) =>
  requestRecord<FormalInvoice>({ url: apiPath`/form/returnInvoice/byReturn/${returnFormId}` })

export const listEnabledInvoiceItemConfig = () =>
  request<InvoiceItemConfig[] | null>({ url: '/form/invoiceItemConfig/enabledList' })
