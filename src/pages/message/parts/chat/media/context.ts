import { defineContext } from '@/composables/defineContext'
import type { Chat } from '../context'
import { useVoicePlayback } from '../voice/useVoicePlayback'
import { useDocuments } from './useDocuments'
import { useMediaChoice } from './useMediaChoice'
import { useMediaSending } from './useMediaSending'
import { useVideoPreview } from './useVideoPreview'

/** The pictures, videos, documents and voices of a chat page. */
export const [provideMedia, useMedia] = defineContext('chat', (chat: Chat) => {
  const voice = useVoicePlayback(chat.conversation, chat.history)
  const video = useVideoPreview(chat.conversation, chat.history, voice.stopVoicePlayback)
  const sending = useMediaSending(chat)
  return { voice, video, ...useMediaChoice(chat, sending), ...useDocuments(chat), ...sending }
})
