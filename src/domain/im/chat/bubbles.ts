import { padTwo } from '@/domain/dates'
import { clamp } from '@/domain/values'
import { fillIn, spaced, tr } from '@/locales'
import { parseExtraData } from '../extraData'
import { isTransferNotice, type ImMessage } from '../message'
import { MemberType } from '../people'
import { numberOf, textOf } from '../wire'

const CENTRED_EVENTS = [
  'support_transfer',
  'group_member_invited',
  'group_member_removed',
  'group_member_left',
]

/** Such a notice is one line in the middle of the list, without a sender or a bubble. */
export const isCenterSystemEvent = ({ type, systemEventType, text }: ImMessage) =>
  type === 'system' && (CENTRED_EVENTS.includes(systemEventType.toLowerCase()) || isTransferNotice(text))

export const getRecallText = ({ from, senderName }: ImMessage) =>
  from === 'me' ? tr('你撤回了一条消息') : spaced(senderName || tr('对方'), tr('撤回了一条消息'))

export function getStatusText({ status, readCount, totalCount = 0 }: ImMessage, isGroup: boolean): string {
  if (status === 'sending') return tr('发送中')
  if (status === 'sent') return tr('已发送')
  if (status === 'failed') return tr('发送失败，点击重试')
  if (status !== 'read') return ''
  return isGroup && totalCount > 1 ? fillIn(tr('{count}人已读'), { count: readCount || 1 }) : tr('已读')
}

/** The "staff" or "customer" tag beside a sender's name in a group; empty for own and system messages. */
export function getMessageIdentityText({ from, senderType }: ImMessage): string {
  if (from !== 'other') return ''
  if (senderType === MemberType.staff) return tr('员工')
  return senderType === MemberType.customer ? tr('客户') : ''
}

export function formatVideoDuration(duration: unknown): string {
  const seconds = Math.max(Math.round(numberOf(duration)), 0)
  return `${Math.floor(seconds / 60)}:${padTwo(seconds % 60)}`
}

/** In 750ths of the screen's width. */
export const voiceBarWidth = (duration = 0) => clamp((duration || 1) * 15, 100, 280)

/** @public */
export const resolveLocationPayload = ({ content }: { content?: string }) => parseExtraData(content) ?? {}

export function getLocationTitle(message: { title?: string; content?: string }): string {
  const place = resolveLocationPayload(message)
  return message.title || textOf(place.title) || textOf(place.name) || tr('位置')
}

export const getLocationAddress = (message: ImMessage) =>
  message.address || textOf(resolveLocationPayload(message).address)
