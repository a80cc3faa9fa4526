import type { Id } from '@/domain/values'
import { apiPath, http, type CallOptions } from '@/utils/request'

/** The contract text in its four languages. */
export interface PdfConfig {
  descriptionZh?: string | null
  descriptionEn?: string | null
  descriptionJp?: string | null
  descriptionKr?: string | null
}

export const pdfConfig = (formType: Id, options?: CallOptions) =>
  http.record<PdfConfig>(apiPath`/form/pdf-config/by-type/${formType}`, options)
