/*
 * Makes the one-line preview for the conversation list and the support queue. Both go through
 * `getPreviewTextByType`, which takes the label of the declared type, else the label of a guessed
 * type, else the content itself with its whitespace collapsed.
 */
import { parseJson, toRecord } from '@/domain/values'
import { tr } from '@/locales'
import type { ImConversation } from '../conversation'
import { isMessageType, messageTypeName, type ImMessageType } from '../message'
import type { SupportQueueItem } from '../supportQueue'

/**
 * The null entries send text and system messages on to the guess from their content.
 */
const labels: Record<ImMessageType, (() => string) | null> = {
  text: null,
  system: null,
  image: () => tr('[图片]'),
  location: () => tr('[位置信息]'),
  order: () => tr('[订单信息]'),
  voice: () => tr('[语音消息]'),
  location_share: () => tr('[位置共享]'),
  file: () => tr('[文件]'),
  video: () => tr('[视频]'),
}

/** For a type without a label: guesses from JSON or a web address what the message is, so that neither is shown raw. */
function guessType(content: string): ImMessageType {
  // Only content that opens like an object or a list is parsed, so a message '42' stays text.
  const parsed = /^[{[]/.test(content) ? parseJson(content) : undefined
  if (parsed !== undefined) {
    const { latitude, longitude, address, title } = toRecord(parsed)
    // Compared with null because 0 is a valid coordinate.
    return latitude != null || longitude != null || address || title ? 'location' : 'order'
  }
  if (!/^https?:\/\//.test(content)) return 'text'
  if (content.includes('/voice/')) return 'voice'
  if (/\.(jpe?g|png|gif|webp)$/i.test(content)) return 'image'
  return /\.(mp4|mov|m4v|webm|avi|mkv)$/i.test(content) ? 'video' : 'file'
}

export function getPreviewTextByType(type: string, content: string): string {
  const text = content.trim()
  const label = (isMessageType(type) && labels[type]) || labels[guessType(text)]
  return label ? label() : text.replace(/\s+/g, ' ')
}

export const getLastPreview = (chat: ImConversation) =>
  chat.lastMessageRecalled
    ? tr('撤回了一条消息')
    : getPreviewTextByType(chat.lastMessageType, chat.lastMessageContent)

export const getDisplayPreview = (chat: ImConversation) =>
  (chat.hasPendingMention ? tr('[@我] ') : '') + getLastPreview(chat)

const normalizeMessageType = (type: number | string) =>
  typeof type === 'string' ? type : (messageTypeName(type) ?? '')

export function getSupportQueuePreview(item: SupportQueueItem): string {
  // A number that stands for no known type becomes '', which leads to the opening text below
  // instead of a preview.
  const type = normalizeMessageType(item.lastMessageType)
  return type ? getPreviewTextByType(type, item.lastMessageContent) : tr('客户发起了客服会话')
}
