import { uploadVoice } from '@/api/im'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { guard } from '@/utils/permission'
import type { Chat } from '../context'
import { useUploads } from '../media/useUploads'

export function useVoiceSending(chat: Chat) {
  const im = useImStore()
  const { isSameUser, upload, send } = useUploads(chat)
  const conversationId = chat.conversation.chatId

  /** A recording that cannot be uploaded waits in the list, as the message of `clientMsgId` has already. */
  async function uploadAndSendVoice(path: string, duration: number, clientMsgId?: string) {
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

  return { uploadAndSendVoice }
}
