import type { FormPdfFile } from '@/domain/form/pdfShare'
import { toRecord, toText } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { errorText } from '@/utils/request'

/** The file, and what became of it. */
export interface FormPdfOutcome extends FormPdfFile {
  downloaded?: true
  previewed?: boolean
  previewError?: unknown
  sharedToGroup?: boolean
  fileUrl?: string
  shareError?: unknown
}

export const NOT_PREPARED = 'PDF 文件准备失败'

export const tell = (text: string) => showToast(text, { mask: true })

export const formPdfErrorText = (error: unknown) => errorText(error, toText(toRecord(error).errMsg))
