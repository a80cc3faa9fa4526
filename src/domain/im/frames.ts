import { isRecord, parseJson, type MaybeId } from '@/domain/values'
import { isSendable } from './kinds'

/** What travels over the socket, in either direction. */
export interface ImFrame extends Record<string, unknown> {
  type: string
}

/** Null for a text that is no frame. */
export function parseFrame(text: string): ImFrame | null {
  const value = parseJson(text.replace(/^\uFEFF/, ''))
  return isRecord(value) && typeof value.type === 'string' ? (value as ImFrame) : null
}

/** These wait for the socket while it is down; any other frame is refused then. */
export const isQueueable = ({ type }: ImFrame) => isSendable(type) && type !== 'video'

/** The server answers each of these by its client id: with "send_ack" or "error". */
export const isAnswered = ({ type, clientMsgId }: ImFrame) => isSendable(type) && Boolean(clientMsgId)

/** The parts and nine random characters, joined by "_", which sets it apart from every id of the server. */
export const newClientMsgId = (...parts: MaybeId[]) =>
  [...parts, Math.random().toString(36).slice(2, 11).padEnd(9, '0')].join('_')
