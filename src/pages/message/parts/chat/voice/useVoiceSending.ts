import { uploadVoice } from '@/api/im'
import type { ImMessage } from '@/domain/im/message'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { useImStore } from '@/store/modules/im'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { useUploads } from '../media/useUploads'

export function useVoiceSending(chat: Chat) {
  const im = useImStore()
  const { upload, send } = useUploads(chat)
  const conversationId = chat.conversation.chatId

  /** Gives the recording's address and releases it, or says that it could not be uploaded. */
  async function store(path: string) {
    const stored = await upload(tr('发送中...'), () => uploadVoice(path))
    const voiceUrl = stored.value?.url
    if (voiceUrl) releaseTempFile(path)
    else showToast(stored.ok ? tr('上传失败') : tr('语音发送失败'))
    return voiceUrl
  }

  async function uploadAndSendVoice(path: string, duration: number) {
    if (!guard('message.voice')) return releaseTempFile(path)
    const voiceUrl = await store(path)
    await send(() =>
      voiceUrl
        ? im.sendVoiceMessage({ conversationId, voiceUrl, duration })
        : im.keepVoiceMessage({ conversationId, localVoicePath: path, duration }),
    )
  }

  async function resendKeptVoice(message: ImMessage, path: string) {
    const url = await store(path)
    if (!url) return
    const uploaded = { url, localVoicePath: undefined }
    await send(async () => {
      im.patchMessage(conversationId, message.id, uploaded)
      await im.resendMessage({ conversationId, message: { ...message, ...uploaded } })
      return {}
    })
  }

  return { uploadAndSendVoice, resendKeptVoice }
}
