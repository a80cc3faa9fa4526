import { isRecord, parseJson, toArray, toRecord } from '@/domain/values'
import { isMessageType, type ImMention, type ImReplyRef } from './message'
import { idOf, textOf } from './wire'

/** A record, or the JSON text of one; null for anything else. */
export function parseExtraData(value: unknown): Record<string, unknown> | null {
  const parsed = typeof value === 'string' ? parseJson(value) : value
  return isRecord(parsed) ? parsed : null
}

/** @public */
export const extractMentions = (extraData: unknown): ImMention[] =>
  toArray(parseExtraData(extraData)?.mentions).filter(
    (entry): entry is ImMention => isRecord(entry) && idOf(entry.userId) !== null,
  )

/** @public */
export function extractReplyRef(extraData: unknown): ImReplyRef | null {
  const reply = toRecord(parseExtraData(extraData)?.reply)
  const messageId = idOf(reply.messageId)
  const type = textOf(reply.type)
  if (messageId === null) return null
  return {
    messageId,
    senderId: idOf(reply.senderId),
    senderName: textOf(reply.senderName),
    type: isMessageType(type) ? type : 'text',
    preview: textOf(reply.preview),
  }
}

/** The fields of a message that follow from its extra data. */
export function extraDataFields(value: unknown) {
  const extraData = parseExtraData(value)
  return { extraData, mentions: extractMentions(extraData), reply: extractReplyRef(extraData) }
}
