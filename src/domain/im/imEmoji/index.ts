import { toNumber, toText } from '@/domain/values'
import { EMOJI_WORDS, IM_EMOJI_CODE_REGEXP } from '../emojiCodes'
import { faces } from './faces'
import { drawFace } from './template'

export interface ImEmoji {
  /** How a message's text carries it: "[qx_smile]". */
  code: string
  label: string
  preview: string
  src: string
}

export type EmojiSegment =
  { type: 'text'; text: string } | { type: 'emoji'; text: string; code: string; src: string }

export const IM_EMOJI_PACK: readonly ImEmoji[] = Object.freeze(
  EMOJI_WORDS.map(([name, label, word]) => ({
    code: `[qx_${name}]`,
    label,
    preview: `[${word}]`,
    src: drawFace(faces[name]),
  })),
)

const byCode = new Map(IM_EMOJI_PACK.map((emoji) => [emoji.code, emoji]))

/** @public */
export const getImEmojiPack = () => IM_EMOJI_PACK

export function getImEmojiPages(pageSize?: unknown): ImEmoji[][] {
  const size = Math.max(toNumber(pageSize) || 24, 1)
  const length = Math.ceil(IM_EMOJI_PACK.length / size)
  return Array.from({ length }, (_, page) => IM_EMOJI_PACK.slice(page * size, (page + 1) * size))
}

/** Either bracket may be left out. */
export function getImEmojiByCode(code: unknown): ImEmoji | null {
  const name = toText(code)
    .trim()
    .replace(/^\[|\]$/g, '')
  return byCode.get(`[${name}]`) ?? null
}

/** A code that the pack does not know is a text segment of its own. */
export function splitTextEmojiSegments(text: unknown): EmojiSegment[] {
  // Splitting puts each captured name at an odd place.
  const pieces = toText(text).split(IM_EMOJI_CODE_REGEXP)
  return pieces.flatMap((piece, index): EmojiSegment[] => {
    if (index % 2 === 0) return piece ? [{ type: 'text', text: piece }] : []
    const emoji = getImEmojiByCode(piece)
    if (!emoji) return [{ type: 'text', text: `[${piece}]` }]
    return [{ type: 'emoji', code: emoji.code, text: emoji.label, src: emoji.src }]
  })
}
