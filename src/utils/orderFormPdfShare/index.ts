import { describeFormPdfFile, type FormPdfFile } from '@/domain/form/pdfShare'
import { showActionSheet } from '@/platform/feedback'
import { downloadFormPdf, previewFormPdf } from './onDevice'
import type { FormPdfOutcome } from './outcome'
import { canSendFormPdfToGroup, shareFormPdfToOrderGroup, type OrderForm } from './toGroup'

interface PdfSource {
  createPdf: () => Promise<FormPdfFile>
}

function create({ createPdf }: PdfSource) {
  if (typeof createPdf !== 'function') throw new Error('createPdf is required')
  return createPdf()
}

/** Makes a record's PDF and asks what to do with it. An unusable file and a dismissed sheet change nothing. */
export async function downloadAndMaybeShareOrderFormPdf(
  options: PdfSource & OrderForm,
): Promise<FormPdfOutcome> {
  const pdf = await create(options)
  if (!describeFormPdfFile(pdf).isUsable) return pdf

  const send = { text: '发送至群聊', run: () => shareFormPdfToOrderGroup(pdf, options) }
  const actions = [
    { text: '预览PDF', run: () => previewFormPdf(pdf) },
    { text: '下载PDF', run: () => downloadFormPdf(pdf) },
    ...((await canSendFormPdfToGroup(options)) ? [send] : []),
  ]
  const chosen = await showActionSheet(actions.map(({ text }) => text))
  return actions[chosen ?? -1]?.run() ?? pdf
}

export const previewOrderFormPdf = async (options: PdfSource) => previewFormPdf(await create(options))
