import { toNumber, toText } from '@/domain/values'
import { FormStatus } from './record'

/** @public */
export const ORDER_FORM_PDF_TYPES = Object.freeze({
  PICKUP: 'pickup',
  RETURN: 'return',
  CHANGE: 'change',
  ACCIDENT: 'accident',
  FINE: 'fine',
} as const)

/** A record's PDF, as whoever made it hands it over. */
export interface FormPdfFile {
  fileName?: string
  fileSize?: number | string
  tempFilePath?: string
  filePath?: string
  fileObject?: Blob
  previewUrl?: string
}

export function describeFormPdfFile(pdf?: FormPdfFile | null) {
  const fileName = toText(pdf?.fileName).trim()
  const filePath = toText(pdf?.tempFilePath).trim() || toText(pdf?.filePath).trim()
  return {
    fileName,
    filePath,
    fileObject: pdf?.fileObject,
    fileSize: Math.max(Math.round(toNumber(pdf?.fileSize)), 0),
    fileType: 'pdf',
    contentType: 'application/pdf',
    isUsable: Boolean(fileName && (filePath || pdf?.fileObject)),
  }
}

/** @public */
export const isApprovedFormStatus = (status: unknown) => Number(status) === FormStatus.approved

/** Whether a form of this kind may go to its order's group chat at this point of its review. */
export function isFormPdfSendableStatus(formType: string, status: unknown) {
  const kind = toText(formType).trim().toLowerCase()
  if (kind === ORDER_FORM_PDF_TYPES.PICKUP) return Number(status) !== FormStatus.rejected
  const isPendingAccident = kind === ORDER_FORM_PDF_TYPES.ACCIDENT && Number(status) === FormStatus.pending
  return isPendingAccident || isApprovedFormStatus(status)
}
