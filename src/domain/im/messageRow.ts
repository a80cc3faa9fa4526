/*
 * Turns a raw row from a live frame or a history page into the message record. `mapMessageRow`
 * settles the type first, then merges the common fields, the owner and status, the extra data and
 * the details that the type's own reader finds. Later spreads overwrite earlier ones, so their
 * order is part of the result. The two sources are told apart in `ownerAndStatus`.
 */
import type { Id } from '@/domain/values'
import { extraDataFields, parseExtraData } from './extraData'
import {
  isTransferNotice,
  messageTypeName,
  type ImMessage,
  type ImMessageType,
  type MessageDetails,
} from './message'
import { buildTimeValue, sendTimeFields } from './times'
import { idOf, isSameId, numberOf, textOf } from './wire'

/** A message as frames and history pages bring it. Only `mapMessageRow` reads one. */
export type ImMessageRow = Record<string, unknown>

/**
 * History needs the user to recognise their own rows; a live row is the user's own only if
 * `selfSync` says so.
 */
export type RowSource =
  { mode: 'live'; selfSync?: boolean } | { mode: 'history'; user: { userId: Id; avatar: string } }

type Fields = Record<string, unknown>

/**
 * A blank coordinate stays undefined, so that it can be told from a real 0.
 */
const coordinate = (value: unknown) => (textOf(value) === '' ? undefined : numberOf(value))

function readPlace(content: string, extra: Fields | null): MessageDetails {
  // With extra data, the content is a plain caption and can serve as the title. Without it, the
  // content itself is parsed as the place and must not turn up as a title.
  const place = extra ?? parseExtraData(content)
  if (!place) return {}
  return {
    title: textOf(place.title) || (extra ? content : ''),
    address: textOf(place.address),
    latitude: coordinate(place.latitude),
    longitude: coordinate(place.longitude),
    placeId: textOf(place.placeId) || textOf(place.place_id),
  }
}

function readOrder(content: string): MessageDetails {
  if (!content) return {}
  // Content that cannot be parsed is taken for the order number: 'A17' gives a card with `orderId`
  // 'A17' and dashes elsewhere.
  const unreadable = { orderId: content, status: '-', pickUp: '-', return: '-', car: '-' }
  return { order: parseExtraData(content) ?? unreadable }
}

/**
 * The address is the content and the rest comes from the extra data, where size and MIME type are
 * called `size` and `contentType`. Without a poster the thumbnail stands in.
 */
const readVideo = (content: string, extra: Fields | null): MessageDetails => ({
  url: content,
  videoUrl: content,
  duration: numberOf(extra?.duration),
  fileSize: numberOf(extra?.size),
  fileName: textOf(extra?.fileName),
  fileType: textOf(extra?.contentType),
  width: numberOf(extra?.width),
  height: numberOf(extra?.height),
  thumbUrl: textOf(extra?.thumbUrl),
  posterUrl: textOf(extra?.posterUrl) || textOf(extra?.thumbUrl),
})

/**
 * Unlike a video, a file is described wholly by its content, and the extra data is not consulted.
 */
function readFile(content: string): MessageDetails {
  const file = parseExtraData(content)
  if (!file) return {}
  return {
    fileUrl: textOf(file.url),
    fileName: textOf(file.fileName),
    fileSize: numberOf(file.fileSize),
    fileType: textOf(file.fileType),
  }
}

/**
 * Keyed by every message type, so a new type does not compile until it has a reader.
 */
const detailReaders: Record<ImMessageType, (content: string, extra: Fields | null) => MessageDetails> = {
  text: () => ({}),
  system: () => ({}),
  location_share: () => ({}),
  image: (content) => ({ url: content }),
  voice: (content, extra) => ({ url: content, duration: numberOf(extra?.duration) }),
  location: readPlace,
  order: readOrder,
  video: readVideo,
  file: readFile,
}

/** Whose message it is and how far it has got, which a frame and the history tell differently. */
function ownerAndStatus(row: ImMessageRow, source: RowSource) {
  const avatar = textOf(row.fromAvatar)
  if (source.mode === 'live') {
    return source.selfSync
      ? ({ from: 'me', status: 'sent', avatar } as const)
      : ({ from: 'other', status: 'received', avatar } as const)
  }
  const readCount = numberOf(row.readCount)
  // Only the number 1 marks a recalled row. `url` is set here whatever the type.
  const stored = { url: textOf(row.content), isRecalled: row.isRecalled === 1, readCount }
  if (!isSameId(row.fromUserId, source.user.userId)) return { ...stored, from: 'other', avatar } as const
  // One reader is enough for 'read', in a group as well.
  const status = readCount > 0 ? 'read' : 'sent'
  return { ...stored, from: 'me', status, avatar: source.user.avatar } as const
}

/** Never refuses a row: what cannot be read keeps its default. */
export function mapMessageRow(row: ImMessageRow, source: RowSource): ImMessage {
  const type = messageTypeName(row.messageType) ?? 'text'
  // A sender id or sender type of 0 makes a row a system one even if its type is, say, 'text'. The
  // type then stays, and its reader still runs.
  const isSystem = type === 'system' || isSameId(row.fromUserId, 0) || isSameId(row.senderType, 0)
  const content = textOf(row.content)
  const clientMsgId = textOf(row.clientMsgId)
  const extra = extraDataFields(row.extraData)
  const recall = buildTimeValue(row.recallTimeMs, row.recallTime)
  const unnamedEvent = isSystem && isTransferNotice(content) ? 'support_transfer' : ''

  // `from: 'system'` has to follow the owner's fields to replace 'me' or 'other'.
  // `systemEventType` follows the extra data so that the value worked out here stands, and the
  // type's details come last and win over all before them.
  return {
    key: clientMsgId || textOf(row.messageId),
    id: idOf(row.messageId) ?? '',
    clientMsgId,
    type,
    text: content,
    content,
    senderName: textOf(row.fromNickName),
    senderType: row.senderType == null ? undefined : numberOf(row.senderType),
    senderAvatar: textOf(row.fromAvatar),
    ...sendTimeFields(row.sendTimeMs, row.sendTime),
    recallTime: recall.value,
    recallTimeMs: recall.timestamp,
    ...ownerAndStatus(row, source),
    ...(isSystem && { from: 'system' }),
    ...extra,
    systemEventType: textOf(extra.extraData?.eventType) || textOf(extra.extraData?.bizType) || unnamedEvent,
    ...detailReaders[type](content, extra.extraData),
  }
}
