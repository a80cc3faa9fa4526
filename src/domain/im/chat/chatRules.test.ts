/*
 * Pins down the small rules that decide what a chat displays: emoji in the composer, read counts,
 * centred notices, labels on cards, thumbnails, names, and the lift above the keyboard. Most cases
 * are tables of input and expected text, with edges next to ordinary values. Messages are built
 * from an empty server row, so that each case names only the fields it depends on.
 */
import { expect, test } from 'vitest'
import { getAvatarThumbnail, getMessageImageThumbnail } from '@/domain/files/imageThumbnail'
import { formatVideoDuration, getStatusText, isCenterSystemEvent, voiceBarWidth } from './bubbles'
import { stripBracketedAgentLabel } from './chatTitle'
import { toDisplayText, toRawText } from './composerText'
import { IM_EMOJI_PACK } from '../imEmoji'
import { getAndroidKeyboardInset } from './keyboardInset'
import type { ImMessage, ImMessageType } from '../message'
import { mapMessageRow } from '../messageRow'
import { getOrderStatusDisplayText } from './orderStatus'
import { getReplyPreviewText } from './replies'
import { fuzzyMatch } from './supportTransfer'

const message = (fields: Partial<ImMessage>) => ({ ...mapMessageRow({}, { mode: 'live' }), ...fields })

test('every code is one character in the field and comes back as it was', () => {
  const text = `${IM_EMOJI_PACK.map(({ code }) => code).join('')}[qx_abc]`
  const { displayText, tokenMap } = toDisplayText(text)
  expect([...displayText]).toHaveLength(49)
  expect(toRawText(displayText, tokenMap)).toBe(text)
  // The smile also stands for a code, but that code was not in the text, so the token map leaves
  // it as typed.
  expect(toRawText('🙂😭', toDisplayText('[qx_cry]').tokenMap)).toBe('🙂[qx_cry]')
})

test('a group counts its readers only when it has more than one', () => {
  const read = (readCount: number, totalCount: number, isGroup = true) =>
    getStatusText(message({ status: 'read', readCount, totalCount }), isGroup)
  // A count of 0 on a read message is shown as 1, since somebody must have read it.
  expect([read(3, 5), read(0, 5), read(1, 1), read(3, 5, false)]).toEqual([
    '3人已读',
    '1人已读',
    '已读',
    '已读',
  ])
})

// Event names match in any case. The wording of a transfer counts only in a system message, not
// when a person types it.
test.each<[Partial<ImMessage>, boolean]>([
  [{ type: 'system', systemEventType: 'GROUP_MEMBER_LEFT' }, true],
  [{ type: 'system', text: '会话已转接给王' }, true],
  [{ type: 'system', text: '订单已更新' }, false],
  [{ type: 'text', text: '会话已转接给王' }, false],
])('%j is a centred event: %s', (fields, isEvent) =>
  expect(isCenterSystemEvent(message(fields))).toBe(isEvent),
)

test('what the cards say', () => {
  // Seconds are rounded before they are split: 59.6 becomes 60 and so "1:00", not "0:60".
  expect([59.6, 65.4, 3600, -1, 'x'].map(formatVideoDuration)).toEqual([
    '1:00',
    '1:05',
    '60:00',
    '0:00',
    '0:00',
  ])
  // At 15 per second, 10 seconds give 150. Thirty would give 450 and is held to 280, and 0 is
  // taken as 1 second and raised to 100.
  expect([0, 10, 30].map(voiceBarWidth)).toEqual([100, 150, 280])
  const statuses = ['waitPickup', '2', 0, 'unknown', 4, 7, null, {}]
  expect(statuses.map(getOrderStatusDisplayText).join()).toBe('待取车,待还车,未确认,未知,未知,7,-,-')

  const quoted = (type: ImMessageType, preview: string) =>
    getReplyPreviewText({ messageId: 1, senderId: null, senderName: '', type, preview })
  expect([quoted('image', ''), quoted('text', '好[qx_ok]')]).toEqual(['[图片]', '好[OK]'])
  expect(quoted('text', 'a'.repeat(61))).toBe(`${'a'.repeat(60)}...`)
})

test("only the store's pictures have thumbnails", () => {
  const stored = 'https://b.cos.ap-tokyo.myqcloud.com/a.jpg'
  // The signature in the query is dropped before the thumbnail's own parameters are added.
  expect(getMessageImageThumbnail(`${stored}?sign=1`, 400, 400)).toBe(
    `${stored}?imageMogr2/thumbnail/400x400`,
  )
  expect(getMessageImageThumbnail(stored.replace(/\w+$/, 'heic'), 400, 400)).toMatch(
    /\.heic\?imageMogr2\/thumbnail\/400x400\/format\/jpg$/,
  )
  expect(getAvatarThumbnail(stored)).toBe(`${stored}?imageMogr2/thumbnail/80x80!/gravity/center/crop/80x80`)
  expect(getMessageImageThumbnail('https://a.jp/a.jpg?v=2')).toBe('https://a.jp/a.jpg?v=2')
})

test('names lose their agent label, and are found by scattered letters', () => {
  expect(['王 [客服 李] 五', '王 [VIP]'].map(stripBracketedAgentLabel)).toEqual(['王五', '王 [VIP]'])
  // Letters must occur in the keyword's order, so "ks" fails, and "suzukii" asks for an i too
  // many. Case and spaces do not matter.
  expect(['', 'S k', 'ks', 'suzukii'].map((keyword) => fuzzyMatch('Suzuki', keyword))).toEqual([
    true,
    true,
    false,
    false,
  ])
})

test.each([
  [280, 800, 800, 0],
  [650, 800, 800, 350],
  [280, 800, 350, 150],
  // The window has made all the room itself.
  [420, 380, 380, 0],
  // All but the navigation bar, above which an older web view ends.
  [348, 500, 500, 0],
  [0, 800, 300, 0],
])(
  'a keyboard of %i px, window %i, viewport %i, lifts the composer by %i',
  (keyboard, window, viewport, inset) => {
    // With a base of 800, a viewport of 350 means that 450 is covered; less the assumed 300, the
    // composer rises by 150. In the row with 348 the window has given 300, and the 48 left over is
    // just the bar, so nothing is added.
    expect(getAndroidKeyboardInset({ keyboard, base: 800, window, viewport })).toBe(inset)
  },
)
