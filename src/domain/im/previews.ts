import { replaceEmojiCodesForPreview } from './emojiCodes'
import { isMessageType, type ImMessageType } from './message'

/** None for what is shown as its text. */
const LABELS: Record<ImMessageType, string> = {
  text: '',
  system: '',
  image: '[图片]',
  location: '[位置信息]',
  order: '[订单信息]',
  voice: '[语音消息]',
  video: '[视频]',
  file: '[文件]',
  location_share: '[位置共享]',
}

/** A conversation's `last`. The list (`list/preview`), a quote and a forward each have a wording of their own. */
export function buildMessagePreview(type: string, text: string): string {
  const label = isMessageType(type) ? LABELS[type] : type && LABELS.order
  return label || replaceEmojiCodesForPreview(text)
}
