/*
 * Reads the text and the pictures of a prepared answer in the language it is to be sent in. Texts
 * have one field per language, while the pictures share one loosely shaped value, which is first
 * brought into lists by language and then into clean arrays of addresses.
 */
import { isRecord, parseJson, toRecord, type Id } from '@/domain/values'
import { textOf } from '../wire'

export interface QuickReplyCategory {
  id: Id
  name: string
}

/** A prepared answer from the knowledge base. Any of its languages may be missing. */
export interface QuickReply {
  id: Id
  title: string
  contentZh?: string | null
  contentJa?: string | null
  contentEn?: string | null
  contentKo?: string | null
  contentZhTw?: string | null
  /** One address, a list, or lists by language; each also as its JSON text. */
  contentImageUrl?: unknown
}

/**
 * The order matters: the preview shows the first language that has a text, and the first image key
 * present is the one used.
 */
const LANGUAGES = {
  zh: { field: 'contentZh', imageKeys: ['zh', 'zh-CN', 'zh_CN', 'zhHans', 'zh-Hans'] },
  ja: { field: 'contentJa', imageKeys: ['ja', 'ja-JP', 'ja_JP'] },
  en: { field: 'contentEn', imageKeys: ['en', 'en-US', 'en_US'] },
  ko: { field: 'contentKo', imageKeys: ['ko', 'ko-KR', 'ko_KR'] },
  zhTw: { field: 'contentZhTw', imageKeys: ['zhTw', 'zh-TW', 'zh_TW', 'zhHant', 'zh-Hant'] },
} as const

export type SendLanguage = keyof typeof LANGUAGES
type QuickReplyImageMap = Record<SendLanguage, string[]>

const PREVIEW_LENGTH = 50

export const getKbText = (entry: QuickReply, language: SendLanguage) =>
  textOf(entry[LANGUAGES[language].field]).trim()

export function getKbPreview(entry: QuickReply): string {
  const texts = Object.values(LANGUAGES).map(({ field }) => textOf(entry[field]))
  // Spreading cuts by code point, so an emoji made of a surrogate pair is not split. 50 characters
  // stay whole; 51 become 50 and "...".
  const characters = [...(texts.find(Boolean) ?? '')]
  return characters.slice(0, PREVIEW_LENGTH).join('') + (characters.length > PREVIEW_LENGTH ? '...' : '')
}

function normalizeQuickReplyImageList(value: unknown): string[] {
  const list = typeof value === 'string' ? parseJson(value.trim()) : value
  // A string that is no JSON array stands for itself as a single address. Any other value becomes
  // an empty entry, which the filter below drops.
  const entries: unknown[] = Array.isArray(list) ? list : [typeof value === 'string' ? value : '']
  return entries.map((entry) => textOf(entry).trim()).filter(Boolean)
}

function toImageLists(value: unknown): Record<string, unknown> {
  if (typeof value === 'string' && value.trim().startsWith('{')) return toRecord(parseJson(value.trim()))
  return isRecord(value) ? value : { default: value }
}

/** A language without pictures of its own takes the shared ones. */
export function normalizeQuickReplyImageMap(value: unknown): QuickReplyImageMap {
  const lists = toImageLists(value)
  function listFor(language: SendLanguage) {
    // The key's presence decides, not its content: with an empty "zh" list beside a filled "zh-CN"
    // one, "zh" is taken and the shared pictures follow.
    const key = LANGUAGES[language].imageKeys.find((one) => one in lists)
    const own = normalizeQuickReplyImageList(key && lists[key])
    return own.length > 0 ? own : normalizeQuickReplyImageList(lists.default || lists.common || lists.all)
  }
  return { zh: listFor('zh'), ja: listFor('ja'), en: listFor('en'), ko: listFor('ko'), zhTw: listFor('zhTw') }
}

export const getKbImageUrlsByLang = (entry: QuickReply, language: SendLanguage) =>
  normalizeQuickReplyImageMap(entry.contentImageUrl)[language]
