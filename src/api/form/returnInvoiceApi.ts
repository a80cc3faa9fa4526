import type {
  FormalInvoice,
  FormalInvoiceApplication,
  InvoiceItemConfig,
} from '@/domain/handover/formalInvoice'
import type { Id } from '@/domain/values'
import { apiPath, http } from '@/utils/request'

export const applyReturnInvoice = (data: FormalInvoiceApplication) =>
  http.post('/form/returnInvoice/apply', data)

/** Null: the record has none. */
export const getReturnInvoiceByReturnFormId = (returnFormId: Id) =>
  http.get<FormalInvoice | null>(apiPath`/form/returnInvoice/byReturn/${returnFormId}`)

export const listEnabledInvoiceItemConfig = () =>
  http.get<InvoiceItemConfig[] | null>('/form/invoiceItemConfig/enabledList')
