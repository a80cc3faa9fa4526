export const languages = [
  { value: 'zh', label: '简体中文' },
  { value: 'en', label: 'English' },
  { value: 'ja', label: '日本語' },
  { value: 'ko', label: '한국어' },
  { value: 'zh-TW', label: '繁體中文' },
] as const

export type Locale = (typeof languages)[number]['value']

export const FALLBACK_LOCALE: Locale = 'zh'

export const isLocale = (code: unknown): code is Locale => languages.some(({ value }) => value === code)

const systemLanguages: [RegExp, Locale][] = [
  [/^ja/, 'ja'],
  [/^ko/, 'ko'],
  [/^zh-(tw|hk|mo)$|^zh-hant/, 'zh-TW'],
  [/^en/, 'en'],
]

/** The app language that suits a phone set to `systemLanguage`. */
export function detectSystemLocale(systemLanguage: string): Locale {
  const name = systemLanguage.replaceAll('_', '-').toLowerCase()
  return systemLanguages.find(([pattern]) => pattern.test(name))?.[1] ?? FALLBACK_LOCALE
}

/** The language tag of the document, which also picks the right shapes of Chinese characters. */
export function toRuntimeLocale(code: string): string {
  if (!code || code === 'zh') return 'zh-Hans'
  return code === 'zh-TW' ? 'zh-Hant' : code
}
