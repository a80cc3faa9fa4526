import type { Id } from '@/domain/values'
import { isSameId, textOf } from './wire'

/** In the order of the server's numbers, which start at 1. */
const MESSAGE_TYPES = [
  'text',
  'image',
  'location',
  'order',
  'system',
  'voice',
  'location_share',
  'file',
  'video',
] as const

export type ImMessageType = (typeof MESSAGE_TYPES)[number]

export const isMessageType = (name: string): name is ImMessageType => messageTypeCode(name) > 0

/** The name of a type's number or of its digits; none for anything else. */
export const messageTypeName = (code: unknown): ImMessageType | undefined =>
  /^\d$/.test(textOf(code)) ? MESSAGE_TYPES[Number(code) - 1] : undefined

export const messageTypeCode = (name: string) => MESSAGE_TYPES.findIndex((known) => known === name) + 1

export type ImMessageStatus = 'sending' | 'sent' | 'read' | 'failed' | 'received'

export interface ImMention extends Record<string, unknown> {
  userId: Id
}

/** The message that another one answers. */
export interface ImReplyRef {
  messageId: Id
  senderId: Id | null
  senderName: string
  type: ImMessageType
  preview: string
}

/** It is passed on unchecked, so in a received one any field may be missing or of another type. */
export interface ImOrderCard extends Record<string, unknown> {
  id?: Id
  orderId?: Id
  status?: string
  pickUp?: string
  pickUpTime?: string
  return?: string
  returnTime?: string
  car?: string
  orderNotes?: string
  onSiteNotes?: string
}

/** What only some types of message carry. */
export interface MessageDetails {
  /** Picture, voice and video. */
  url?: string
  title?: string
  address?: string
  latitude?: number
  longitude?: number
  placeId?: string
  order?: ImOrderCard
  /** Seconds. */
  duration?: number
  /** The picture, video or recording of an own message that could not be uploaded yet. It is never sent. */
  localPath?: string
  videoUrl?: string
  width?: number
  height?: number
  /** The uploaded poster; an own video also has the phone's copy, which is never sent. */
  thumbUrl?: string
  posterUrl?: string
  localThumbPath?: string
  localPosterPath?: string
  fileUrl?: string
  fileName?: string
  /** Bytes. */
  fileSize?: number
  /** A file's extension, a video's MIME type. */
  fileType?: string
}

/** Never changed in place: a change makes a new record, so only its own row is drawn again. */
export interface ImMessage extends Readonly<MessageDetails> {
  /** For `v-for`: unlike `id` it outlasts the acknowledgement and a reload of the history. */
  readonly key: string
  /** The server's id; until it has acknowledged an own message, the client id. */
  readonly id: Id
  readonly clientMsgId: string
  readonly from: 'me' | 'other' | 'system'
  readonly type: ImMessageType
  readonly text: string
  readonly content: string
  /** After a recall, who recalled it. */
  readonly senderName?: string
  /** 0 system, 1 staff, 2 customer. */
  readonly senderType?: number
  readonly senderAvatar?: string
  readonly avatar: string
  /** ISO 8601 in UTC, or the server's own text when that is no time. */
  readonly time: string
  readonly sendTime: string
  readonly sendTimeMs: number | null
  readonly recallTime?: string
  readonly recallTimeMs?: number | null
  /** Others' messages from the history have none. */
  readonly status?: ImMessageStatus
  readonly isRecalled?: boolean
  readonly readCount?: number
  readonly totalCount?: number
  readonly extraData: Record<string, unknown> | null
  readonly mentions: ImMention[]
  readonly reply: ImReplyRef | null
  readonly systemEventType: string
}

/** The fields that every source of messages starts from. */
export const blankMessage = () => ({
  clientMsgId: '',
  text: '',
  content: '',
  avatar: '',
  extraData: null,
  mentions: [],
  reply: null,
  systemEventType: '',
})

/** Client ids decide where both have one: the server's id arrives later. */
export const isSameMessage = (one: ImMessage, other: ImMessage) =>
  one.clientMsgId && other.clientMsgId
    ? one.clientMsgId === other.clientMsgId
    : String(one.id) === String(other.id)

/** False while its id is still the client id, which is told by the "_" that no id of the server holds. */
export const hasServerId = ({ id }: ImMessage) => id !== '' && !String(id).includes('_')

/** A mention of everybody does not count. */
export const isMessageMentioningMe = ({ mentions }: ImMessage, userId: Id) =>
  mentions.some((mention) => isSameId(mention.userId, userId))

/** The notice that a support conversation was handed to a colleague, which may come without an event type. */
export const isTransferNotice = (text: string) => text.startsWith('会话已转接给')

export const isPendingOwnMessage = ({ from, clientMsgId, status }: ImMessage) =>
  from === 'me' && clientMsgId !== '' && (status === 'sending' || status === 'failed')
