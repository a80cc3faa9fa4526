import { getMessageImageThumbnail } from '@/domain/files/imageThumbnail'
import { isWebAddress } from '@/domain/files/objectStore'
import { toRecord, type Id } from '@/domain/values'
import { fillIn, spaced, tr } from '@/locales'
import { remoteAddress } from '../addresses'
import { parseExtraData } from '../extraData'
import { holdsKeyword } from '../keyword'
import type { ImMessage, ImMessageType } from '../message'
import { idOf, numericIdOf, textOf } from '../wire'
import { buildFavoriteOrderSummary, type FavoriteOrderSummary } from './favoriteOrder'

/** A saved message, ready to be drawn. */
export interface FavoriteItem {
  favoriteId: Id | null
  messageType: string
  previewText: string
  title: string
  lastUsedAt: string
  /** The preview without the tag that the card's label repeats. */
  displayText: string
  image: string
  order: FavoriteOrderSummary | null
}

/** Null until the server has given the message an id. */
export const getFavoriteMessageId = ({ id }: ImMessage) => numericIdOf(id)

function getFavoriteDisplayPreviewText(type: string, previewText: string) {
  const text = (previewText || (type === 'image' ? tr('[图片]') : tr('收藏消息'))).trim()
  return ['image', 'location', 'order'].includes(type) ? text.replace(/^\[[^\]]+\]\s*/, '') : text
}

function getFavoritePreviewImage(content: unknown) {
  const address = remoteAddress(content)
  return isWebAddress(address) ? getMessageImageThumbnail(address) : ''
}

export function normalizeFavoriteItem(entry: unknown): FavoriteItem {
  const row = toRecord(entry)
  const [messageType, previewText] = [textOf(row.messageType), textOf(row.previewText)]
  const payload = parseExtraData(row.payloadJson) ?? {}
  const displayText = getFavoriteDisplayPreviewText(messageType, previewText)
  return {
    favoriteId: idOf(row.favoriteId),
    messageType,
    previewText,
    title: textOf(row.title),
    lastUsedAt: textOf(row.lastUsedAt),
    displayText,
    image: messageType === 'image' ? getFavoritePreviewImage(payload.content) : '',
    order: messageType === 'order' ? buildFavoriteOrderSummary(payload, displayText) : null,
  }
}

/** The names of the kinds that can be saved. */
const typeLabels: Record<ImMessageType, (() => string) | null> = {
  text: () => tr('文本'),
  image: () => tr('图片'),
  location: () => tr('位置'),
  order: () => tr('订单'),
  system: () => tr('系统'),
  voice: null,
  video: null,
  file: null,
  location_share: null,
}

export const isFavoriteType = (type: ImMessageType) => typeLabels[type] !== null

const typeOptions = () =>
  Object.entries(typeLabels).flatMap(([value, label]) => (label ? { value, label: label() } : []))

export const getFavoriteTypeOptions = () => [{ value: 'all', label: tr('全部') }, ...typeOptions()]

export const getFavoriteTypeLabel = ({ messageType }: FavoriteItem) =>
  typeOptions().find(({ value }) => value === messageType)?.label ?? tr('文本')

export function filterFavorites(items: FavoriteItem[], type: string, keyword: string) {
  return items.filter(
    ({ messageType, previewText, title }) =>
      (type === 'all' || type === messageType) &&
      holdsKeyword([previewText, title, messageType], keyword.trim()),
  )
}

export function getBatchFavoriteReport(counts: { saved: number; duplicated: number; unsupported: number }) {
  const parts = [
    counts.saved > 0 && fillIn(tr('已收藏{count}条'), { count: counts.saved }),
    counts.duplicated > 0 && spaced(counts.duplicated, tr('条已存在')),
    counts.unsupported > 0 && spaced(counts.unsupported, tr('条不支持')),
  ]
  return parts.filter(Boolean).join(spaced(tr('，'), '')) || tr('操作完成')
}
