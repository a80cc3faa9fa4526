import { tr } from '@/locales'
import { hasServerId, type ImMessage, type ImReplyRef } from '../message'
import { getReplyPreview } from '../chat/replies'

interface Names {
  myName: string
  chatName: string
}

function nameOfSender({ from, senderName }: ImMessage, { myName, chatName }: Names) {
  if (senderName) return senderName
  if (from === 'system') return tr('系统消息')
  return from === 'me' ? myName || tr('我') : chatName || tr('未知用户')
}

/** Null until the server has given the message an id that others could find it by. */
export function buildReplyPayload(message: ImMessage, names: Names): ImReplyRef | null {
  if (!hasServerId(message)) return null
  return {
    messageId: message.id,
    senderId: null,
    senderName: nameOfSender(message, names),
    type: message.type,
    preview: getReplyPreview(message),
  }
}
