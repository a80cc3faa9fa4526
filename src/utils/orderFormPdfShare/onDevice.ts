import { describeFormPdfFile, type FormPdfFile } from '@/domain/form/pdfShare'
import { previewDocument } from '@/platform/documents/preview'
import { withLoading } from '@/platform/feedback'
import { saveToDownloads } from '@/platform/files/download'
import { isNative } from '@/platform/runtime'
import { formPdfErrorText, NOT_PREPARED, tell, type FormPdfOutcome } from './outcome'

const NOT_PREVIEWED = '预览PDF失败'

export function downloadFormPdf(pdf: FormPdfFile): FormPdfOutcome {
  const { fileName, fileObject } = describeFormPdfFile(pdf)
  if (!fileName || !fileObject) {
    tell(NOT_PREPARED)
    return pdf
  }
  // A phone's web view has no downloads.
  if (isNative) throw new Error(NOT_PREPARED)
  saveToDownloads(fileObject, fileName)
  tell('PDF 下载已开始')
  return { ...pdf, downloaded: true }
}

function resolvePdfPreviewUrl(pdf: FormPdfFile) {
  const { fileObject, filePath, contentType: type } = describeFormPdfFile(pdf)
  const given = pdf?.previewUrl?.trim()
  if (given) return given
  return fileObject && !isNative ? URL.createObjectURL(new Blob([fileObject], { type })) : filePath
}

export async function previewFormPdf(pdf: FormPdfFile): Promise<FormPdfOutcome> {
  const previewUrl = resolvePdfPreviewUrl(pdf)
  if (!previewUrl) {
    tell(NOT_PREPARED)
    return pdf
  }
  try {
    const isShown = await withLoading('准备PDF预览中...', () => previewDocument(previewUrl))
    if (!isShown) throw new Error(NOT_PREVIEWED)
    return { ...pdf, previewed: true, previewUrl }
  } catch (error) {
    console.warn('preview order form pdf failed', error)
    tell(formPdfErrorText(error) || NOT_PREVIEWED)
    return { ...pdf, previewed: false, previewError: error }
  }
}
