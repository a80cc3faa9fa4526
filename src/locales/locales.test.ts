/*
 * Tests language detection and the text lookups. The lookups read one shared locale at the moment
 * they are called, so a test sets the language before it asks for a text.
 */
import { afterEach, expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { fillIn, i18n, localeText, resolveAppLocale, setLocale, spaced, t, textKey, tr } from '.'

// The locale outlives a test, so Chinese is put back for the next one.
afterEach(() => setLocale('zh'))

// The zh-TW pattern must match to the end, so a further suffix falls back to Chinese, while kok
// matches ko by its beginning.
it.each([
  ['zh_HK', 'zh-TW'],
  ['zh-Hant-TW', 'zh-TW'],
  ['zh-TW-x', 'zh'],
  ['en-GB', 'en'],
  ['ja', 'ja'],
  ['kok', 'ko'],
  ['pt-BR', 'zh'],
  ['', 'zh'],
])('replaces an unknown stored language on a %j phone by %s', (system, locale) => {
  // Codes are compared with their case, so this one is unknown and the phone's language decides.
  storage.set('b_app_locale', 'zh-tw')
  expect(resolveAppLocale(system)).toBe(locale)
})

it('switches every lookup, the document and the stored language together', () => {
  setLocale('zh-TW')
  const key = textKey('车牌号')
  expect(key).toBe('hardcoded.h_1b02e42eb2')
  expect([tr('车牌号'), t(key), localeText('h_1b02e42eb2')]).toEqual(Array(3).fill('車牌號'))
  expect(i18n.messages[i18n.locale]).toMatchObject({
    nav: { pages_form_record_check: '審核中心' },
    hardcoded: { h_1b02e42eb2: '車牌號' },
  })
  expect(t('nav.pages_form_record_check')).toBe('審核中心')
  expect(document.documentElement.lang).toBe('zh-Hant')
  expect(resolveAppLocale('en')).toBe('zh-TW')
})

it.each([
  ['zh', '已选3人'],
  ['en', 'Selected: 3 people'],
] as const)('joins fragments as %s writes them', (locale, sentence) => {
  setLocale(locale)
  expect(spaced(tr('已选'), 3, tr('人'))).toBe(sentence)
})

it("fills a sentence in its language's order, and takes the values as they are", () => {
  setLocale('ja')
  // A replacer function puts the value in, so $& is not expanded and the inserted {name} is not
  // filled again.
  expect(fillIn(tr('确认删除“{name}”吗？'), { name: '$& {name}' })).toBe('「$& {name}」を削除しますか？')
})

it('gives back what it cannot find', () => {
  setLocale('en')
  expect([t('no.such'), localeText('nav.pages_login'), localeText(''), tr('没有这一行')]).toEqual([
    'no.such',
    'nav.pages_login',
    '',
    '没有这一行',
  ])
})
