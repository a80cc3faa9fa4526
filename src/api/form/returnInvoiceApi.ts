import type {
  FormalInvoice,
  FormalInvoiceApplication,
  InvoiceItemConfig,
} from '@/domain/handover/formalInvoice'
import type { Id } from '@/domain/values'
import { apiPath, http, request } from '@/utils/request'

export const applyReturnInvoice = (data: FormalInvoiceApplication) =>
  request({ url: '/form/returnInvoice/apply', method: 'post', data })

/** Null: the record has none. */
export const getReturnInvoiceByReturnFormId = (returnFormId: Id) =>
  request<FormalInvoice | null>({ url: apiPath`/form/returnInvoice/byReturn/${returnFormId}` })

export const listEnabledInvoiceItemConfig = () =>
  http.get<InvoiceItemConfig[] | null>('/form/invoiceItemConfig/enabledList')
