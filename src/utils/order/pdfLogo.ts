import { getOrderByDetail } from '@/api/order'
import { DEFAULT_PDF_LOGO, getPdfLogoByOrderSource } from '@/domain/order/pdfLogo'
import type { CallOptions } from '@/utils/request'

/** The logo for the PDF of one of an order's forms. A failed lookup rejects without a toast. */
export async function getPdfLogoByOrderId(orderId: string | null | undefined, options?: CallOptions) {
  if (!orderId) return DEFAULT_PDF_LOGO
  const { data } = await getOrderByDetail(orderId, { silentErrorToast: true, ...options })
  return getPdfLogoByOrderSource(data?.source)
}
