import { uploadVoice } from '@/api/im'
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

  async function uploadAndSendVoice(path: string, duration: number) {
    if (!guard('message.voice')) return releaseTempFile(path)
    const stored = await upload(tr('发送中...'), () => uploadVoice(path))
    releaseTempFile(path)
    if (!stored.ok) return showToast(tr('语音发送失败'))
    const voiceUrl = stored.value.url
    if (!voiceUrl) return showToast(tr('上传失败'))
    await send(() => im.sendVoiceMessage({ conversationId: chat.conversation.chatId, voiceUrl, duration }))
  }

  return { uploadAndSendVoice }
}
