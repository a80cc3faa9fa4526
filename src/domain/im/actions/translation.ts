/*
 * Prepares translations of messages for keeping: the language code to ask for, the key to store
 * under, and a record that can later be checked against the message's current text.
 */
import { toRecord, type Id } from '@/domain/values'
import { textOf } from '../wire'

/** @public */
export const DEFAULT_TRANSLATE_TARGET_LANG = 'cn'

/**
 * Keys match exactly, and a locale that is not listed gets the default.
 */
const TARGET_LANGS = new Map([
  ['en', 'en'],
  ['ja', 'ja'],
  ['ko', 'ko'],
  ['zh-TW', 'cht'],
  ['zh-Hant', 'cht'],
])

export interface MessageTranslationRecord {
  translatedText: string
  /** The record counts only while the message still says this. */
  sourceText: string
  fromLang: string
  toLang: string
  visible: boolean
  updatedAt: number
}

/** The server's code for a language of the app. */
export const toTranslateTargetLang = (locale: string) =>
  TARGET_LANGS.get(locale) ?? DEFAULT_TRANSLATE_TARGET_LANG

/**
 * Key 12 without a language gives "12::cn".
 */
export const getMessageTranslationCacheKey = (messageKey: Id, lang = DEFAULT_TRANSLATE_TARGET_LANG) =>
  `${String(messageKey).trim()}::${lang}`

export function createMessageTranslationRecord(source: unknown, now: number): MessageTranslationRecord {
  // Only an explicit `false` hides the translation; a missing `visible` shows it.
  const { translatedText, sourceText, fromLang, toLang, targetLang, visible } = toRecord(source)
  return {
    translatedText: textOf(translatedText).trim(),
    sourceText: textOf(sourceText),
    fromLang: textOf(fromLang),
    toLang: textOf(toLang) || textOf(targetLang) || DEFAULT_TRANSLATE_TARGET_LANG,
    visible: visible !== false,
    updatedAt: now,
  }
}

/**
 * An empty text never matches, even a record whose source is empty too.
 */
export const isSameMessageTranslationSource = (record: MessageTranslationRecord | undefined, text: string) =>
  text !== '' && record?.sourceText === text
