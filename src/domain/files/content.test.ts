/*
 * Tests whether the first bytes of a file, one character each, fit its extension, above all that a
 * web page sent in its place is refused.
 */
import { expect, it } from 'vitest'
import { isAsNamed } from './content'

const PAGE = '<!DOCTYPE html><title>Wi-Fi</title>'

// An "<svg>" inside a page does not make a picture, since only a byte order mark, whitespace, an
// XML declaration, comments or a doctype may precede it.
it.each([
  ['pdf', '%PDF-1.4', true],
  ['pdf', '{"code":401}', false],
  ['jpg', '\xff\xd8\xff\xe0', true],
  // Whatever the name says, a web view draws what it finds.
  ['jpg', '\0\0\0\x1cftypheic', true],
  ['png', '\x89PNG\r\n', true],
  ['webp', 'RIFF\x10\0\0\0WEBPVP8 ', true],
  ['svg', '<?xml version="1.0"?>\n<!-- Drawn -->\n<svg xmlns="">', true],
  ['svg', '\xef\xbb\xbf<svg xmlns="">', true],
  ['svg', '<!-- <Logo> -->\n<!DOCTYPE svg PUBLIC "" "" [\n<!ENTITY ns "http://www.w3.org/2000/svg">', true],
  ['png', `${PAGE}<svg>`, false],
  ['png', '<!-- Wi-Fi --><html><!-- Logo --><svg>', false],
  ['xls', '<html xmlns:x="urn:schemas-microsoft-com:office:excel"><table>', true],
  ['xls', `\xef\xbb\xbf${PAGE}`, false],
  ['docx', PAGE, false],
  ['docx', 'PK', true],
  ['html', PAGE, true],
])('tells whether a .%s can begin with %j', (extension, start, expected) => {
  expect(isAsNamed(extension, start)).toBe(expected)
})
