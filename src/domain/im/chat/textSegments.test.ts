/*
 * Checks how a message text is cut into words, emoji and links, including punctuation after a link
 * and addresses that must stay plain text.
 */
import { expect, test } from 'vitest'
import { getMessageTextSegments } from './textSegments'

/**
 * Writes a link as its text and target, an emoji as its code and other pieces as their text.
 */
const drawn = (text: string) =>
  getMessageTextSegments({ text }).map((one) =>
    one.isLink ? `${one.text} → ${one.url}` : (one.code ?? one.text),
  )

test.each([
  ['', []],
  ['  ', ['  ']],
  ['see https://a.jp/x, then', ['see ', 'https://a.jp/x → https://a.jp/x', ',', ' then']],
  ['(WWW.a.jp)。', ['(', 'WWW.a.jp → https://WWW.a.jp', ')。']],
  ['xHTTP://a.jp看这里\u3000好', ['x', 'HTTP://a.jp看这里 → HTTP://a.jp看这里', '\u3000好']],
  ['www..)', ['www..)']],
  ['javascript:alert(1) ftp://a.jp <b>', ['javascript:alert(1) ftp://a.jp <b>']],
  [
    '[qx_ok]http://a.jp/[qx_ok]x [qx_cry]',
    ['[qx_ok]', 'http://a.jp/[qx_ok]x → http://a.jp/[qx_ok]x', ' ', '[qx_cry]'],
  ],
])('cuts %j', (text, pieces) => expect(drawn(text)).toEqual(pieces))
