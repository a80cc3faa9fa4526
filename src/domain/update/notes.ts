import { parseJson, toRecord, toText } from '@/domain/values'
import type { Locale } from '@/locales'
import { updateText } from './texts'

const noteFields: Record<Locale, string[]> = {
  zh: ['updateContentZh', 'updateContent_zh'],
  en: ['updateContentEn', 'updateContent_en'],
  ja: ['updateContentJa', 'updateContent_ja'],
  ko: ['updateContentKo', 'updateContent_ko'],
  'zh-TW': ['updateContentZhTw', 'updateContentZhTW', 'updateContent_zh_TW', 'updateContentZhHant'],
}
const TRADITIONAL_NAMES = ['zh-TW', 'zh_Hant', 'zh-Hant', 'zhTW', 'zhTw', 'traditional']

function notesByLanguage(release: Record<string, unknown>): Record<string, unknown> {
  const given = release.updateContentI18n || release.updateContentMap || release.localeContent
  return toRecord(typeof given === 'string' ? parseJson(given) : given)
}

/** The release notes that best suit the language, as bulleted lines. */
export function releaseNotes(release: Record<string, unknown>, locale: Locale): string[] {
  const map = notesByLanguage(release)
  const languages = [...(locale === 'zh-TW' ? TRADITIONAL_NAMES : [locale]), 'zh', 'en', 'default']
  const candidates = [
    ...noteFields[locale].map((field) => release[field]),
    ...languages.map((language) => map[language]),
    release.updateContent,
  ]
  const notes = candidates.map(toText).find((text) => text.trim()) ?? updateText('defaultContent', locale)
  return notes.split(/[\r\n]/).flatMap((line) => (line.trim() ? `• ${line.trim()}` : []))
}
