/*
 * Checks the emoji pack through its index: the drawings themselves, the paging, the lookup by code
 * and the cutting of a text into segments.
 */
import { expect, test } from 'vitest'
import { getImEmojiByCode, getImEmojiPages, IM_EMOJI_PACK, splitTextEmojiSegments } from '.'

test('no two of the 48 faces are the same drawing', () => {
  expect(new Set(IM_EMOJI_PACK.map(({ src }) => src)).size).toBe(48)
  // Gluing a missing piece to a string with `+` throws no error, but leaves the word "undefined"
  // in the drawing.
  for (const { src } of IM_EMOJI_PACK) expect(decodeURIComponent(src)).not.toMatch(/undefined|NaN|\n/)
})

// 48 faces in tens leave 8 for the last page, and a size below 1 is raised to 1.
test.each([
  [undefined, [24, 24]],
  [10, [10, 10, 10, 10, 8]],
  [-3, Array<number>(48).fill(1)],
])('pages of %s', (size, lengths) => {
  expect(getImEmojiPages(size).map((page) => page.length)).toEqual(lengths)
})

test('a code is found with or without its brackets, but only in lower case', () => {
  const codes = [' qx_love ', '[qx_love', '[qx_love]', '[QX_LOVE]', '', null]
  expect(codes.map((code) => getImEmojiByCode(code)?.label ?? '-').join()).toBe('喜欢,喜欢,喜欢,-,-,-')
})

// An unknown name in lower case is cut out as a segment of its own, while one in capitals is not
// recognised as a code and stays within the text around it.
test.each([
  ['', []],
  ['好[qx_smile]!', ['text 好', 'emoji 微笑', 'text !']],
  ['[qx_smile][qx_ok]', ['emoji 微笑', 'emoji 收到']],
  ['a[qx_abc]', ['text a', 'text [qx_abc]']],
  ['a[QX_SMILE]', ['text a[QX_SMILE]']],
])('splits %j', (text, segments) => {
  expect(splitTextEmojiSegments(text).map((one) => `${one.type} ${one.text}`)).toEqual(segments)
})
