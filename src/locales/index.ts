import { shallowRef } from 'vue'
import { storage } from '@/platform/storage'
import { detectSystemLocale, FALLBACK_LOCALE, isLocale, toRuntimeLocale, type Locale } from './languages'
import { baseTable, hardcodedTable, localeMessages } from './messages'

export { languages, type Locale } from './languages'

const LOCALE_KEY = 'b_app_locale'
const HARDCODED_PREFIX = 'hardcoded.'

const currentLocale = shallowRef<Locale>(FALLBACK_LOCALE)

/** The current language; reading it in a template or a computed value follows a switch. */
export const getLocale = (): Locale => currentLocale.value

export function setLocale(locale: Locale) {
  currentLocale.value = locale
  document.documentElement.lang = toRuntimeLocale(locale)
  storage.set(LOCALE_KEY, locale)
}

const usesBlanks = () => ['en', 'ko'].includes(getLocale())

/** Fragments and values side by side: English and Korean part them with blanks, the others run them together. */
export const spaced = (...pieces: (string | number)[]): string => pieces.join(usesBlanks() ? ' ' : '')

/** A sentence with its `{name}` places filled, for one whose word order differs between the languages. */
export const fillIn = (sentence: string, values: Record<string, string | number>): string =>
  sentence.replace(/\{(\w+)\}/g, (place, name: string) => String(values[name] ?? place))

/** The stored language, else the one that suits the phone. */
export function resolveAppLocale(systemLanguage: string): Locale {
  const stored = storage.get(LOCALE_KEY)
  return isLocale(stored) ? stored : detectSystemLocale(systemLanguage)
}

/** The text under a key: in the current language, else in Chinese, else the key itself. */
export const t = (key: string): string =>
  key.startsWith(HARDCODED_PREFIX) ? localeText(key) : baseTable.textOf(key, getLocale()) || key

/** Like `t`, for the keys of the `hardcoded` group alone; their prefix may be left out. */
export function localeText(key: string): string {
  const name = key.startsWith(HARDCODED_PREFIX) ? key.slice(HARDCODED_PREFIX.length) : key
  return hardcodedTable.textOf(name, getLocale()) || key
}

/** The text key of a Chinese wording, for tables that keep keys as data; empty when it has none. */
export function textKey(chinese: string): string {
  const name = hardcodedTable.keyOf(chinese)
  return name ? HARDCODED_PREFIX + name : ''
}

/** A text by its Chinese wording. Always pass a literal: `npm run texts` collects them from the source. */
export function tr(chinese: string): string {
  const locale = getLocale()
  return locale === 'zh' ? chinese : hardcodedTable.translate(chinese, locale) || chinese
}

/** Whether two wordings are one text, each in whichever language. */
export const isSameText = (one: string, other: string) => one === other || hardcodedTable.areSame(one, other)

/** "Label: value", with the colon of the current language. */
export const labelled = (label: string, value: string) => `${label}${usesBlanks() ? ': ' : '：'}${value}`

/** The language and its texts as one record, carried by every page as `$i18n`. */
export const i18n = {
  get locale() {
    return getLocale()
  },
  set locale(locale) {
    setLocale(locale)
  },
  messages: localeMessages,
  t,
}
