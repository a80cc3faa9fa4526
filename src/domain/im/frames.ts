import { isRecord, parseJson } from '@/domain/values'

/** What travels over the socket, in either direction. */
export interface ImFrame extends Record<string, unknown> {
  type: string
}

/** Null for a text that is no frame. */
export function parseFrame(text: string): ImFrame | null {
  const value = parseJson(text.replace(/^\uFEFF/, ''))
  return isRecord(value) && typeof value.type === 'string' ? (value as ImFrame) : null
}

const QUEUED_TYPES = ['text', 'image', 'location', 'order', 'voice', 'file']

/** These wait for the socket while it is down; any other frame is refused then. */
export const isQueueable = ({ type }: ImFrame) => QUEUED_TYPES.includes(type)
