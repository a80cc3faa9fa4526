/*
 * Makes the short line and the sender's name shown for a quoted message. A reply carries its own
 * preview text; when that is empty, the label of its type takes its place.
 */
import { tr } from '@/locales'
import { getLocationTitle } from './bubbles'
import { replaceEmojiCodesForPreview } from '../emojiCodes'
import type { ImMessage, ImMessageType, ImReplyRef } from '../message'
import { getMessageTextContent } from './textSegments'
import { textOf } from '../wire'

const DETAIL_LIMIT = 36

/** @public */
export function truncateReplyPreview(text = '', limit = 60): string {
  // The limit leaves out the dots, so a cut text is up to three characters longer than it.
  const trimmed = text.trim()
  return trimmed.length > limit ? `${trimmed.slice(0, limit)}...` : trimmed
}

/** The one line that stands for a quoted message. With only a type given, it is that type's label. */
export function getReplyPreview(message: Partial<ImMessage> & { type: ImMessageType }): string {
  // The limit applies to the detail alone; the label in front of it is not counted.
  const detail = (text?: string) => truncateReplyPreview(text, DETAIL_LIMIT)
  switch (message.type) {
    case 'image':
      return tr('[图片]')
    case 'video':
      return tr('[视频]')
    case 'voice':
      return tr('[语音]')
    case 'location':
      return tr('[位置] ') + detail(getLocationTitle(message))
    case 'order':
      return tr('[订单] ') + detail(textOf(message.order?.orderId) || message.text)
    case 'file':
      return tr('[文件] ') + detail(message.fileName)
    case 'location_share':
      return tr('[位置共享]')
    case 'text':
    case 'system':
      // Emoji codes are replaced before the cut, which could otherwise split a code in two.
      return truncateReplyPreview(replaceEmojiCodesForPreview(getMessageTextContent(message)))
  }
}

export const getReplySenderName = (reply: ImReplyRef) => reply.senderName || tr('未知用户')

export const getReplyPreviewText = ({ preview, type }: ImReplyRef) =>
  truncateReplyPreview(replaceEmojiCodesForPreview(preview) || getReplyPreview({ type }))
