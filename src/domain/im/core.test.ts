/*
 * Runs the chat's pure functions on small server rows and socket frames and compares the results,
 * with neither a server nor a socket. Rows go through mapMessageRow first, by way of live or
 * stored, so the receipt, history and resend cases work on messages shaped as the mapper makes
 * them. Time-dependent functions take NOW as an argument, which keeps the expected words
 * independent of the day of the run. Many tables use toMatchObject, so they check just the fields
 * they name.
 */
import { describe, expect, it } from 'vitest'
import { isLocalFile } from '@/platform/files/paths'
import { remoteAddress } from './addresses'
import { isMutedOrFolded, mapConversationRow } from './conversation'
import { mergeLocalMessageState, withOlderPage } from './history'
import { buildForwardMessagePayload, buildResendPayload, composeMessage } from './kinds'
import { mapMessageRow } from './messageRow'
import { batchReadRule, readReceiptRule } from './receipts'
import { buildTimeValue, formatRelativeTime, toTimestampMs } from './times'

/**
 * The offset pins the moment to 1772766000 seconds since the epoch on every machine. The zoneless
 * texts in the table below equal it only if they are read as UTC+9.
 */
const NOW = Date.parse('2026-03-06T12:00:00+09:00')
const json = JSON.stringify
const live = (row: Record<string, unknown>) => mapMessageRow({ messageId: 1, ...row }, { mode: 'live' })
/**
 * The sender's id is text here while the user's is the number 4, so an own message is recognised
 * only across both forms. Fields in `row` come last and override these, as `fromUserId: 9` does
 * further down.
 */
const stored = (messageId: number, row = {}) =>
  mapMessageRow(
    { messageId, fromUserId: '4', ...row },
    { mode: 'history', user: { userId: 4, avatar: 'me.png' } },
  )

describe('times', () => {
  // Text of ten digits counts as seconds and of thirteen as milliseconds, while the number 5 stays
  // 5. What cannot be a date gives 0, including 1e300, which lies beyond the 8.64e15 ms that a
  // Date can hold.
  it.each([
    [`${NOW / 1000}`, NOW],
    [`${NOW}`, NOW],
    [5, 5],
    ['2026/03/06 12:00:00', NOW],
    ['2026-03-06 12:00:00.000', NOW],
    ['2026-03-06T03:00:00Z', NOW],
    ['soon', 0],
    [1e300, 0],
    [null, 0],
  ])('reads %s', (value, timestamp) => expect(toTimestampMs(value)).toBe(timestamp))

  it('keeps a text that is no time', () => {
    expect(buildTimeValue(null, 'soon')).toEqual({ timestamp: null, value: 'soon' })
  })

  // Ages round down: 3599 s is 59.98 minutes and reads 59, 86,399 s is 23.99 hours and reads 23.
  // The -600 stands for a time ten minutes ahead of the clock. From a full day on, the date takes
  // over.
  it.each([
    [-600, '刚刚'],
    [59, '刚刚'],
    [60, '1分钟前'],
    [3599, '59分钟前'],
    [86_399, '23小时前'],
    [86_400, '3-5'],
  ])('words an age of %i seconds', (age, text) =>
    expect(formatRelativeTime(NOW - age * 1000, NOW)).toBe(text),
  )
})

describe('rows', () => {
  // Arrays inside toMatchObject must agree in length, so the last row proves that the mention
  // without a user id is dropped, while id 0 counts as an id. Likewise latitude 0 has to survive
  // as a coordinate.
  it.each([
    [
      { messageType: 12, content: 'x' },
      { type: 'text', from: 'other', status: 'received' },
    ],
    [
      { senderType: '0', content: '会话已转接给李四' },
      { from: 'system', systemEventType: 'support_transfer' },
    ],
    [{ messageType: '4', content: 'MV1' }, { order: { orderId: 'MV1', status: '-' } }],
    [
      { messageType: 3, content: '成田', extraData: json({ place_id: 'p' }) },
      { title: '成田', placeId: 'p' },
    ],
    [
      { messageType: 3, content: json({ title: 'T', latitude: 0 }) },
      { title: 'T', address: '', latitude: 0 },
    ],
    [
      { messageType: 9, extraData: json({ size: '7', thumbUrl: 't' }) },
      { fileSize: 7, posterUrl: 't' },
    ],
    [
      { messageType: 8, content: json({ url: 'u', fileName: 'a.pdf' }) },
      { fileUrl: 'u', fileName: 'a.pdf' },
    ],
    [
      { extraData: json({ reply: { messageId: '' }, mentions: [{}, { userId: 0 }] }) },
      { reply: null, mentions: [{ userId: 0 }] },
    ],
  ])('maps %j', (row, fields) => expect(live(row)).toMatchObject(fields))

  it('knows an own row of the history', () => {
    expect(stored(1, { readCount: 2, isRecalled: 1 })).toMatchObject({
      from: 'me',
      avatar: 'me.png',
      status: 'read',
      isRecalled: true,
    })
    // The same row from another sender gets no status in history mode, whereas the live text above
    // gets "received".
    expect(stored(1, { fromUserId: 9 }).status).toBeUndefined()
  })

  it.each([
    [
      { conversationName: 'A (客服:B) ', conversationType: 1 },
      { name: 'A', type: 'direct' },
    ],
    [{ lastMessageTypeEnum: 'sticker' }, { name: '未命名会话', last: '[订单信息]' }],
    [
      { lastMessageType: 2, lastMessageRecalled: 1 },
      { last: '撤回了一条消息', lastMessageType: 'image' },
    ],
  ])('maps the conversation %j', (row, fields) => {
    expect(mapConversationRow({ conversationId: 1, ...row }, NOW)).toMatchObject(fields)
  })

  // "1" is where the two readings part. groupDetailFields is as strict as the record, since it
  // accepts just 1 and true.
  it('takes "1" for muted in a sum, but not in a record', () => {
    const row = { conversationId: 1, isMuted: '1' }
    expect([isMutedOrFolded(row), mapConversationRow(row, NOW)?.isMuted]).toEqual([true, false])
  })
})

describe('receipts and history', () => {
  // The id 1000 tells numeric order from text order: as text, "1000" falls between "100" and "105"
  // and would wrongly join the first range below.
  const own = [99, 100, 101, 105, 1000].map((id) => stored(id))
  const readIds = (list: typeof own) => list.filter(({ status }) => status === 'read').map(({ id }) => id)

  // The lower bound is exclusive and the upper inclusive, so 100 to 105 marks 101 and 105. Without
  // a lower bound the range starts at the oldest message; without an upper one it marks nothing.
  it.each([
    [{ fromMessageId: 100, toMessageId: '105' }, [101, 105]],
    [{ toMessageId: 100 }, [99, 100]],
    [{ fromMessageId: 100 }, []],
  ])('reads the range %j', (range, ids) => {
    expect(readIds(own.map(batchReadRule({ type: 'batch_read', ...range })))).toEqual(ids)
  })

  // Message 1 is read through the frame. Message 3 lies past lastReadMessageId but was read
  // already, so it takes the total of 3 too; message 2 stays unread without one.
  it('gives every read message the latest counts, once', () => {
    const list = [stored(1), stored(2), stored(3, { readCount: 1 })]
    const frame = { type: 'read_receipt', lastReadMessageId: 1, readCount: 2, totalCount: 3 }
    const read = list.map(readReceiptRule(frame, list))
    expect(read.map(({ totalCount }) => totalCount)).toEqual([3, undefined, 3])
    // Identity is compared, not content: a repeated frame must hand back the very same objects.
    expect(read.map(readReceiptRule(frame, read)).every((one, index) => one === read[index])).toBe(true)
  })

  it('keeps what the socket told, and adds only the unknown of an older page', () => {
    const local = { ...stored(2, { readCount: 3 }), isRecalled: true }
    expect(mergeLocalMessageState([stored(2)], [local])).toMatchObject([
      { status: 'read', readCount: 3, isRecalled: true },
    ])
    // Message 2 is in both lists. The page's copy is dropped and the local one stays, with its
    // count of 3 and its recall.
    expect(withOlderPage([stored(1), stored(2)], [local])).toEqual([stored(1), local])
  })
})

describe('kinds', () => {
  const sender = { clientMsgId: '4_1_x', avatar: '', now: NOW }

  // Extra data goes in as an object and travels as JSON text, so a resend has to serialise it
  // again to equal the first payload.
  it('resends mentions and a reply, but does not forward them', () => {
    const extraData = { mentions: [{ userId: 9 }], reply: { messageId: 3 } }
    const { message, payload } = composeMessage('text', { content: 'hi', extraData }, sender)
    expect(payload).toEqual({ type: 'text', content: 'hi', extraData: json(extraData) })
    expect(buildResendPayload(message)).toEqual(payload)
    expect(buildForwardMessagePayload(message)).toEqual({ type: 'text', content: 'hi' })
  })

  it('words a place differently when sending, resending and forwarding', () => {
    const { message, payload } = composeMessage(
      'location',
      { location: { title: 'T', place_id: 'p' } },
      sender,
    )
    // The contents are compared as JSON text, so the order of the keys counts along with the
    // spelling of place_id or placeId.
    expect(
      [payload, buildResendPayload(message), buildForwardMessagePayload(message)].map((one) => one?.content),
    ).toEqual(
      [{ title: 'T', place_id: 'p' }, { title: 'T', placeId: 'p' }, { title: 'T' }].map((place) =>
        json(place),
      ),
    )
  })

  it('forwards a notice as text, and neither a share card nor a picture on somebody’s phone', () => {
    const rows = [
      { messageType: 5, content: 'n' },
      { messageType: 7 },
      { messageType: 2, content: 'file:///a.jpg' },
    ]
    expect(rows.map(live).map(buildForwardMessagePayload)).toEqual([
      { type: 'text', content: 'n' },
      null,
      null,
    ])
  })

  it('takes nothing for remote that the platform would open as a file', () => {
    const paths = [
      '_doc/a',
      '/_tmp/a',
      'FILE:///a',
      'content://a',
      '/data/a',
      '/storage/a',
      '/var/a',
      '/private/a',
    ]
    expect(paths.every(isLocalFile)).toBe(true)
    expect(remoteAddress(...paths, 'blob:x', 'http://tmp/a', ' https://tmp.example/a ')).toBe(
      'https://tmp.example/a',
    )
  })
})
