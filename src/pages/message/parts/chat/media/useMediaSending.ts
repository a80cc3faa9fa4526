import { uploadImage, uploadVideo } from '@/api/im'
import type { Drafts } from '@/domain/im/kinds'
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
import { pause } from '@/utils/pause'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { resolveVideoPosterMeta } from './poster'
import { useUploads } from './useUploads'

const READING_MS = 1500

interface SendOptions {
  /** For a caller that reports on a whole batch. A video that is too long or too large is still toasted. */
  suppressFailureToast?: boolean
}

/** Uploads a picture or a video and sends it. Both functions resolve true when the message is on its way. */
export function useMediaSending(chat: Chat) {
  const im = useImStore()
  const { upload, send, whenSocketIsBack } = useUploads(chat)
  const conversationId = chat.conversation.chatId

  function fail(text: string, { suppressFailureToast }: SendOptions) {
    if (!suppressFailureToast) showToast(text)
    return false
  }

  async function uploadAndSendImage({ path, name, type }: ChosenMedia, options: SendOptions = {}) {
    if (!guard('message.media')) return false
    const fileName = name || resolveLocalFileName(path, 'image', Date.now())
    const stored = await upload(tr('上传中...'), () => uploadImage(path, { fileName, contentType: type }))
    if (!stored.ok) {
      console.warn('[Chat] 图片上传失败:', stored.error)
      return fail(tr('图片上传失败'), options)
    }
    const imageUrl = stored.value.url
    return imageUrl
      ? send(() => im.sendImageMessage({ conversationId, imageUrl }))
      : fail(tr('上传失败'), options)
  }

  /** The socket's queue takes no videos, so this waits for the socket first. */
  async function sendVideoAfterUpload(draft: Drafts['video']) {
    await whenSocketIsBack()
    await send(() => im.sendVideoMessage({ conversationId, ...draft }))
  }

  async function uploadAndSendVideo(
    { path, name, type, size, video }: ChosenMedia,
    options: SendOptions = {},
  ) {
    if (!guard('message.media')) return false
    const { duration = 0, width = 0, height = 0, thumbFilePath = '' } = video ?? {}
    const refusal = validateVideoSelection({ duration, size })
    if (refusal) {
      releaseTempFile(thumbFilePath)
      showToast(refusal, { duration: READING_MS, mask: true })
      // The caller's next toast would replace it unread.
      await pause(READING_MS)
      return false
    }

    const fileName = resolveVideoUploadFileName(name, path, type, Date.now())
    const file = { fileName, contentType: type || videoTypeOf(fileName) }
    const posterWork = resolveVideoPosterMeta(path, fileName, thumbFilePath)
    const stored = await upload(tr('上传中...'), () => uploadVideo(path, file).finally(() => posterWork))
    if (!stored.ok) console.warn('[Chat] 视频上传失败:', stored.error)
    const poster = await posterWork
    const videoUrl = stored.value?.url
    // The local poster is kept only when its upload failed, for the sender's own bubble to show.
    const localPosterPath = videoUrl && !poster.url ? poster.path : ''
    if (!localPosterPath) releaseTempFile(poster.path)
    if (!videoUrl) return fail(tr('上传失败'), options)

    const posters = {
      thumbUrl: poster.url,
      posterUrl: poster.url,
      localThumbPath: localPosterPath,
      localPosterPath,
    }
    void sendVideoAfterUpload({ videoUrl, videoData: { duration, size, ...file, width, height, ...posters } })
    return true
  }

  return { uploadAndSendImage, uploadAndSendVideo }
}
