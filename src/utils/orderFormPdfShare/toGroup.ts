import { getConversationByOrder, sendOrderFormPdfToGroup } from '@/api/im/orderConversation'
import { uploadFile } from '@/api/im/uploads'
import { featureFlags } from '@/config'
import { describeFormPdfFile, isFormPdfSendableStatus, type FormPdfFile } from '@/domain/form/pdfShare'
import { toText, type Id } from '@/domain/values'
import { withLoading } from '@/platform/feedback'
import { releaseTempFile, writeTempFile } from '@/platform/files'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { holdsPermission, isDispatcher } from '@/utils/permission'
import { SESSION_EXPIRED } from '@/utils/request'
import { formPdfErrorText, tell, type FormPdfOutcome } from './outcome'

export interface OrderForm {
  /** One of `ORDER_FORM_PDF_TYPES`. */
  formType: string
  formId: Id
  status?: number | string | null
  /** The order number. */
  orderId?: string | null
}

const canUserSendFormPdf = () =>
  featureFlags.isFeatureEnabled('im') && (isDispatcher() || holdsPermission('system:message:groupPdf:send'))

async function hasOrderConversation({ orderId }: OrderForm) {
  const orderNumber = toText(orderId).trim()
  if (!orderNumber) return false
  const found = await attempt(getConversationByOrder(orderNumber))
  if (!found.ok) console.warn('get order conversation failed', found.error)
  return Boolean(found.value?.data?.conversationId)
}

export const canSendFormPdfToGroup = async (form: OrderForm) =>
  isFormPdfSendableStatus(form.formType, form.status) && canUserSendFormPdf() && hasOrderConversation(form)

async function uploadFormPdf(pdf: FormPdfFile) {
  const { filePath, fileObject, fileName, contentType } = describeFormPdfFile(pdf)
  // An upload needs a path, so a file held in memory is written to a temporary one.
  const lentPath = fileObject && (await writeTempFile(fileObject, fileName))
  try {
    const { url } = await uploadFile(lentPath ?? filePath, { fileName, contentType })
    if (!url) throw new Error('PDF 上传失败')
    return url
  } finally {
    if (lentPath) releaseTempFile(lentPath)
  }
}

async function post(pdf: FormPdfFile, form: OrderForm) {
  // The chat may have gone while the sheet was open.
  if (!(await hasOrderConversation(form))) throw new Error('当前订单暂无关联群聊')
  const isSameSession = noteSession()
  const fileUrl = await uploadFormPdf(pdf)
  // A slow upload may outlast its user, and the next one has sent nothing.
  if (!isSameSession()) throw SESSION_EXPIRED
  const { fileName, fileSize, fileType } = describeFormPdfFile(pdf)
  const { formType, formId } = form
  await sendOrderFormPdfToGroup({ formType, formId, fileUrl, fileName, fileSize, fileType })
  return fileUrl
}

/** The caller has checked the file with `describeFormPdfFile(pdf).isUsable`. */
export async function shareFormPdfToOrderGroup(pdf: FormPdfFile, form: OrderForm): Promise<FormPdfOutcome> {
  try {
    const fileUrl = await withLoading('发送至群聊中...', () => post(pdf, form))
    tell('PDF 已发送至订单关联群聊')
    return { ...pdf, sharedToGroup: true, fileUrl }
  } catch (error) {
    console.warn('send order form pdf to group failed', error)
    // The user has been asked about that already, or has gone.
    if (error !== SESSION_EXPIRED) tell(formPdfErrorText(error) || '发送至订单关联群聊失败')
    return { ...pdf, sharedToGroup: false, shareError: error }
  }
}
