/*
 * Checks how a contract's HTML is cut at its markers and picked by language.
 */
import { expect, it } from 'vitest'
import { getContractHtml } from './contract'

// Text before the first marker is dropped; without an exact "##" paragraph everything stays as it
// is.
it.each([
  ['<p>Whole  text</p>\n', '<p>Whole  text</p>\n'],
  ['<p>Intro</p><p class="x">##</p> <p >One\n  1</p><p>##</p>\n<p>Two< /p>', '<p>One 1</p> <p>Two</p>'],
  ['<p>## </p><p>###</p><pre>##</p>', '<p>## </p><p>###</p><pre>##</p>'],
])('cuts %j at its markers', (descriptionZh, shown) => {
  expect(getContractHtml({ descriptionZh }, 0)).toBe(shown)
})

it('picks the text by its language number', () => {
  const content = { descriptionZh: 'zh', descriptionJp: 'ja', descriptionKr: null }
  // "none" is no number and falls back to 0, while 7 lies past the last field.
  const shown = ['2', 'none', 3, 7].map((language) => getContractHtml(content, language))
  expect(shown).toEqual(['ja', 'zh', '', ''])
  expect(getContractHtml(null, 0)).toBe('')
})
