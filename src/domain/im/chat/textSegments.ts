import { isWebAddress } from '@/domain/files/objectStore'
import { splitTextEmojiSegments } from '../imEmoji'

export interface MessageTextSegment {
  type: 'text' | 'emoji'
  /** For an emoji, its label. */
  text: string
  isLink: boolean
  /** What a link opens; empty for any other piece. */
  url: string
  src?: string
  code?: string
}

type Worded = { text?: string; content?: string } | null | undefined

const messageLinkPattern = /((?:https?:\/\/|www\.)\S+)/i
const messageLinkTrailingPunctuation = new Set('.,!?;:，。！？；：、)）]】>}》"\'”’')

export const getMessageTextContent = (message: Worded) => message?.text || message?.content || ''

function trimMessageLinkMatch(match: string) {
  let end = match.length
  while (messageLinkTrailingPunctuation.has(match.charAt(end - 1))) end--
  return { value: match.slice(0, end), trailing: match.slice(end) }
}

/** An http or https address, or nothing. */
export function normalizeMessageLink(value: string): string {
  const address = value.trim().replace(/^(?=www\.)/i, 'https://')
  return isWebAddress(address) ? address : ''
}

const inlineSegments = (text: string): MessageTextSegment[] =>
  splitTextEmojiSegments(text).map((segment) => ({ ...segment, isLink: false, url: '' }))

function linkSegments(match: string): MessageTextSegment[] {
  const { value, trailing } = trimMessageLinkMatch(match)
  const url = normalizeMessageLink(value)
  if (!url) return inlineSegments(match)
  return [{ type: 'text', text: value, isLink: true, url }, ...inlineSegments(trailing)]
}

/** The text of a message, a notice or a translation as a run of words, emoji and links. */
export const getMessageTextSegments = (message: Worded): MessageTextSegment[] =>
  getMessageTextContent(message)
    .split(messageLinkPattern)
    .flatMap((piece, index) => (index % 2 ? linkSegments(piece) : inlineSegments(piece)))
