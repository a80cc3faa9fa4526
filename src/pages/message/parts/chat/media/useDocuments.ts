import { uploadFile } from '@/api/im'
import { useLatest } from '@/composables/useLatest'
import { isBlockedFilePickerMedia, MAX_UPLOAD_BYTES } from '@/domain/im/chat/media'
import type { ImMessage } from '@/domain/im/message'
import { toRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { getFileInfo, releaseTempFile } from '@/platform/files'
import { isCancelled } from '@/platform/media'
import { onHide } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { openFile } from '@/utils/fileCache'
import { pickFile, type PickedFile } from '@/utils/filePicker'
import { findDamage } from '@/utils/findDamage'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { fetchDocument } from './messageFiles'
import { useUploads } from './useUploads'

/** Only Android's chooser can leave out pictures and videos by itself. */
const isAndroid = platformName === 'android'

const notADocument = () => tr('请选择文档文件，图片和视频请使用对应入口发送')

/** Why a chosen file may not be sent; empty when it may. */
async function findRefusal({ filePath, fileName, fileSize, mimeType }: PickedFile) {
  if (!isAndroid && !(await getFileInfo(filePath))) return tr('读取本地文件失败')
  if (isBlockedFilePickerMedia(fileName, mimeType)) return notADocument()
  return fileSize > MAX_UPLOAD_BYTES ? tr('文件大小不能超过50MB') : findDamage(filePath, Boolean)
}

export function useDocuments(chat: Chat) {
  const im = useImStore()
  const { isSameUser, upload, send, whenSocketIsBack } = useUploads(chat)
  const opening = useLatest()
  const conversationId = chat.conversation.chatId

  async function uploadAndSendFile({ filePath, fileName, fileSize, fileType }: PickedFile) {
    const fileUrl = (await upload(tr('上传中...'), () => uploadFile(filePath, { fileName }))).value?.url
    if (!isSameUser()) return
    if (!fileUrl) return showToast(tr('上传失败'))
    if (isAndroid) await whenSocketIsBack()
    const result = await send(() =>
      im.sendFileMessage({ conversationId, fileUrl, fileName, fileSize, fileType }),
    )
    if (result === 'sent') showToast(tr('发送成功'), { icon: 'success' })
  }

  async function chooseFile() {
    if (!guard('message.file')) return
    chat.composer.panel = null
    const picked = await attempt(pickFile({ excludeMedia: isAndroid }))
    if (!picked.ok) {
      if (isCancelled(picked.error)) return
      return showToast(
        toRecord(picked.error).errCode === 'MEDIA_NOT_ALLOWED' ? notADocument() : tr('上传失败'),
      )
    }
    const refusal = await findRefusal(picked.value)
    if (refusal) showToast(refusal)
    else await uploadAndSendFile(picked.value)
    releaseTempFile(picked.value.filePath)
  }

  async function onFileClick(message: ImMessage) {
    const isCurrent = opening.take()
    const path = await fetchDocument(conversationId, message)
    if (path && isCurrent()) await openFile(path, message.fileType, message.fileName)
  }

  // A download that ends out of sight must not open over another page.
  onHide(opening.cancel)

  return { chooseFile, onFileClick }
}
