import { replaceEmojiCodesForPreview } from './emojiCodes'

const LABELS = new Map([
  ['image', '[图片]'],
  ['location', '[位置信息]'],
  ['voice', '[语音消息]'],
  ['video', '[视频]'],
  ['file', '[文件]'],
  ['location_share', '[位置共享]'],
])

/** A conversation's `last`. The list (`list/preview`), a quote and a forward each have a wording of their own. */
export function buildMessagePreview(type: string, text: string): string {
  if (type === '' || type === 'text' || type === 'system') return replaceEmojiCodesForPreview(text)
  return LABELS.get(type) ?? '[订单信息]'
}
