import { uploadImage, uploadVideo, uploadVoice } from '@/api/im'
import type { ImMessage } from '@/domain/im/message'
import {
  resolveLocalFileName,
  resolveVideoUploadFileName,
  validateVideoSelection,
  videoTypeOf,
} from '@/domain/im/chat/media'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import type { ChosenMedia } from '@/platform/media'
import { useImStore } from '@/store/modules/im'
import { findDamage } from '@/utils/findDamage'
import { pause } from '@/utils/pause'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { resolveVideoPosterMeta } from './poster'
import { useUploads, type SendResult } from './useUploads'

const READING_MS = 1500

interface SendOptions {
  /** For a caller that reports on a whole batch. Why a file is refused is still toasted. */
  suppressFailureToast?: boolean
  /** Of the message that has waited in the list since its first upload failed. */
  clientMsgId?: string
}

/**
 * Uploads a picture, a video or a recording and sends it. One whose upload fails waits in the list with its file.
 */
export function useMediaSending(chat: Chat) {
  const im = useImStore()
  const { isSameUser, upload, send, whenSocketIsBack } = useUploads(chat)
  const conversationId = chat.conversation.chatId

  function toastFailure(text: string, { suppressFailureToast }: SendOptions) {
    if (!suppressFailureToast && isSameUser()) showToast(text)
  }

  async function refuse(reason: string, ...files: string[]): Promise<SendResult> {
    files.forEach(releaseTempFile)
    showToast(reason, { duration: READING_MS, mask: true })
    // The caller's next toast would replace it unread.
    await pause(READING_MS)
    return 'failed'
  }

  async function uploadAndSendImage(
    { path, name, type }: ChosenMedia,
    options: SendOptions = {},
  ): Promise<SendResult> {
    if (!guard('message.media')) return 'failed'
    const { clientMsgId } = options
    // What waits in the list was checked when it was chosen. Its retry is marked at once: a second tap finds no button.
    const damage = clientMsgId ? '' : await findDamage(path)
    if (damage) return refuse(damage, path)
    const fileName = name || resolveLocalFileName(path, 'image', Date.now())
    const work = () => uploadImage(path, { fileName, contentType: type })
    const stored = await upload(tr('上传中...'), work, clientMsgId)
    if (!stored.ok) console.warn('[Chat] 图片上传失败:', stored.error)
    const imageUrl = stored.value?.url ?? ''
    if (!imageUrl) toastFailure(stored.ok ? tr('上传失败') : tr('图片上传失败'), options)
    const localPath = imageUrl ? undefined : path
    return send(() => im.sendImageMessage({ conversationId, imageUrl, localPath, clientMsgId }), path)
  }

  async function uploadAndSendVideo(
    { path, name, type, size, video }: ChosenMedia,
    options: SendOptions = {},
  ): Promise<SendResult> {
    if (!guard('message.media')) return 'failed'
    const { clientMsgId } = options
    const { duration = 0, width = 0, height = 0, thumbFilePath = '' } = video ?? {}
    const refusal =
      validateVideoSelection({ duration, size }) || (clientMsgId ? '' : await findDamage(path, Boolean))
    if (refusal) return refuse(refusal, path, thumbFilePath)

    const fileName = resolveVideoUploadFileName(name, path, type, Date.now())
    const file = { fileName, contentType: type || videoTypeOf(fileName) }
    const posterWork = resolveVideoPosterMeta(path, fileName, thumbFilePath)
    const work = () => uploadVideo(path, file).finally(() => posterWork)
    const stored = await upload(tr('上传中...'), work, clientMsgId)
    if (!stored.ok) console.warn('[Chat] 视频上传失败:', stored.error)
    const poster = await posterWork
    const videoUrl = stored.value?.url ?? ''
    // The local poster is kept when an upload failed, for the sender's own bubble to show.
    const localPosterPath = videoUrl && poster.url ? '' : poster.path
    if (!localPosterPath) releaseTempFile(poster.path)
    if (!videoUrl) toastFailure(tr('上传失败'), options)

    const posters = {
      thumbUrl: poster.url,
      posterUrl: poster.url,
      localThumbPath: localPosterPath,
      localPosterPath,
    }
    const videoData = { duration, size, ...file, width, height, ...posters }
    const draft = { conversationId, videoUrl, videoData, clientMsgId }
    // The socket's queue takes no videos.
    if (videoUrl) await whenSocketIsBack()
    const localPath = videoUrl ? undefined : path
    return send(() => im.sendVideoMessage({ ...draft, localPath }), path)
  }

  async function uploadAndSendVoice(path: string, duration: number, { clientMsgId }: SendOptions = {}) {
    if (!guard('message.voice')) return
    const stored = await upload(tr('发送中...'), () => uploadVoice(path), clientMsgId)
    const voiceUrl = stored.value?.url ?? ''
    if (!voiceUrl && isSameUser()) showToast(stored.ok ? tr('上传失败') : tr('语音发送失败'))
    const localPath = voiceUrl ? undefined : path
    await send(
      () => im.sendVoiceMessage({ conversationId, voiceUrl, duration, localPath, clientMsgId }),
      path,
    )
  }

  /** Once more for the message that waits with its file. */
  function resendMedia(message: ImMessage, path: string) {
    const { fileName: name = '', fileType: type = '', fileSize: size = 0, clientMsgId } = message
    const { duration = 0, width = 0, height = 0, localPosterPath: thumbFilePath = '' } = message
    if (message.type === 'voice') return uploadAndSendVoice(path, duration, { clientMsgId })
    const file = { path, name, type, size, video: { duration, width, height, thumbFilePath } }
    return (message.type === 'video' ? uploadAndSendVideo : uploadAndSendImage)(file, { clientMsgId })
  }

  return { uploadAndSendImage, uploadAndSendVideo, uploadAndSendVoice, resendMedia }
}
