import type { Id } from '@/domain/values'
import { getDownloadUrl } from '../addresses'
import type { ImMessage } from '../message'

export const MAX_RECORD_SECONDS = 60
const MAX_PLAYED_IDS = 500

const EXTENSIONS: [type: RegExp, extension: string][] = [
  [/webm/i, 'webm'],
  [/ogg/i, 'ogg'],
  [/mpeg|mp3/i, 'mp3'],
  [/mp4|m4a|aac/i, 'm4a'],
]

export const getVoiceFileExtension = (type: string, fallback = 'mp3') =>
  EXTENSIONS.find(([pattern]) => pattern.test(type))?.[1] ?? fallback

/** Whether a finger is in the area that sends: a fan that widens down to the foot of the window. */
export function isTouchInRecordActionFan(x: number, y: number, frame: { width: number; height: number }) {
  const { width, height } = frame
  const units = (count: number) => (count * width) / 750
  const depth = (y - (height - units(232))) / Math.max(units(232), 1)
  if (depth < 0 || y > height) return false
  const [top, bottom] = [Math.max(0.18 * width, units(120)), Math.max(0.5 * width, units(430))]
  return Math.abs(x - width / 2) <= top + (bottom - top) * depth
}

/** Adds an id to those of the voices played, dropping the oldest beyond the limit. */
export const withPlayedId = (ids: Id[], id: Id) =>
  ids.includes(id) ? ids : [...ids, id].slice(-MAX_PLAYED_IDS)

/** The voice that plays by itself when `ended` is over. */
export function findNextUnplayedVoice(
  messages: readonly ImMessage[],
  ended: ImMessage,
  isPlayed: (id: Id) => boolean,
): ImMessage | undefined {
  const position = messages.findIndex(({ key }) => key === ended.key)
  if (position < 0) return undefined
  return messages.slice(position + 1).find((message) => {
    const { type, from, isRecalled, id } = message
    return type === 'voice' && from !== 'me' && !isRecalled && !isPlayed(id) && getDownloadUrl(message)
  })
}
