/*
 * Drives the messaging store from outside: tests push frames into a fake socket, answer its
 * requests through `fakeServer`, and read back conversations, messages, unread totals and emitted
 * events. `beforeEach` starts a phone with two listed conversations, one of them muted, and an
 * open socket. A test that assigns a new `phone` plays a restart of the app, where localStorage is
 * what carries over. Replies held back with `heldReply` let a test place a frame, a dropped socket
 * or a sign-out between a request and its answer.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { mapConversationRow } from '@/domain/im/conversation'
import { MY_ID, startChatPhone } from '@/testing/chatPhone'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import '.'

/**
 * `UNLISTED` is left out of the list that `beforeEach` sets, so the store has to ask the server
 * before it can show a row for it.
 */
const [PLAIN, MUTED, UNLISTED] = [1, 2, 3]
/**
 * Reassigned by the tests that restart the app. The helpers below read it when they are called, so
 * they reach the present phone and not the one they started with.
 */
let phone: Awaited<ReturnType<typeof startChatPhone>>

/**
 * From user 9, so not one's own unless `fromUserId` is overridden. The time grows with the id: row
 * 6 is one millisecond newer than row 5, which makes id order and time order agree.
 */
const row = (messageId: number, fields = {}) => ({
  messageId,
  messageType: 1,
  content: `text ${messageId}`,
  fromUserId: 9,
  sendTimeMs: 1_800_000_000_000 + messageId,
  ...fields,
})
/**
 * `fields` end up in the inner message. Keys of the frame itself, such as `syncMode`, have to be
 * spread around the result.
 */
const incoming = (conversationId: number, id: number, fields = {}) => ({
  type: 'message',
  conversationId,
  message: row(id, fields),
})
const push = (frame: object | string) => phone.socket().push(frame)
/**
 * A row the mapper turns down with null or undefined becomes an empty array, which `flatMap`
 * drops.
 */
const listed = (rows: object[]) => rows.flatMap((one) => mapConversationRow(one, 0) ?? [])
const messages = (id = PLAIN) => phone.im.getConversationMessages(id)
const statuses = () => messages().map(({ status }) => status)
const timesEmitted = (name: string) => phone.events.filter((event) => event === name).length
/**
 * A zero timeout fires after the promise callbacks that are already due. It needs a real
 * `setTimeout`: with that faked too, it would wait until the test moved the clock.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

/**
 * Without `serverId` no acknowledgement comes and the message stays "sending", which is what the
 * tests of lost answers build on. With one, it is "sent" by the time this returns.
 */
async function say(content: string, serverId?: number) {
  const { clientMsgId } = await phone.im.sendTextMessage({ conversationId: PLAIN, content })
  if (serverId) push({ type: 'send_ack', conversationId: PLAIN, clientMsgId, messageId: serverId })
  return clientMsgId
}

// Storage is emptied before the phone starts, because unsent messages are restored from it at the
// start and would leak from one test into the next.
beforeEach(async () => {
  localStorage.clear()
  phone = await startChatPhone()
  phone.im.SET_CONVERSATIONS(listed([{ conversationId: PLAIN }, { conversationId: MUTED, isMuted: 1 }]))
  phone.im.initWebSocket()
  phone.socket().accept()
})
afterEach(() => phone.im.disconnectWebSocket())

describe('receiving', () => {
  it('makes an own message the last of its conversation, unless a newer one has come', async () => {
    const { im } = phone
    const { clientMsgId } = await im.sendTextMessage({ conversationId: PLAIN, content: '出发了' })
    // The echo of one's own message, with the server's id 5 and the `clientMsgId` that ties it to
    // the local one.
    const copy = incoming(PLAIN, 5, { content: '出发了', clientMsgId, fromUserId: MY_ID })
    push({ ...copy, syncMode: 'self_sync' })
    expect(im.findConversation(PLAIN)).toMatchObject({ last: '出发了', unread: 0 })
    push(incoming(PLAIN, 6, { content: '收到' }))
    // The same echo once more, now older than message 6, so it must not put its text back as the
    // last one.
    push({ ...copy, syncMode: 'self_sync' })
    expect(im.findConversation(PLAIN)).toMatchObject({ last: '收到' })
  })

  it('counts a message unless it is muted, on screen or one’s own', () => {
    const { im } = phone
    // The recount that follows an own message would reach into the next tests.
    vi.useFakeTimers()
    // Of the four messages, this one alone raises the total: 2 is in the muted chat, 3 is one's
    // own from another device, and 4 comes while the chat is on screen.
    push(incoming(PLAIN, 1, { extraData: JSON.stringify({ mentions: [{ userId: `${MY_ID}` }] }) }))
    push(incoming(MUTED, 2))
    push({ ...incoming(PLAIN, 3), syncMode: 'self_sync' })
    // The id is a string here and a number in the list. The chat is recognised as the one on
    // screen only if both forms count as equal.
    im.SET_CURRENT_CONVERSATION(`${PLAIN}`)
    push(incoming(PLAIN, 4, { content: '好 [qx_ok]' }))

    expect(im.unreadCount).toBe(1)
    expect(im.conversations).toMatchObject([
      { unread: 1, pendingMentionCount: 1, last: '好 [OK]' },
      { unread: 1 },
    ])
    vi.useRealTimers()
    // Message 3 also has user 9 as its sender, so "me" follows from `syncMode` and not from the
    // user id.
    expect(messages().map(({ from }) => from)).toEqual(['other', 'me', 'other'])
    // The muted chat's 1 was never part of the total. Taking it off would give 0 and hide the
    // unread message in the other chat.
    im.CLEAR_CONVERSATION_UNREAD(MUTED)
    expect(im.unreadCount).toBe(1)
    im.CLEAR_CONVERSATION_UNREAD(PLAIN)
    expect(im.unreadCount).toBe(0)
  })

  it('acknowledges a redelivered message, but neither counts nor announces it', () => {
    push(incoming(PLAIN, 1))
    push(incoming(PLAIN, 1))
    expect([messages().length, phone.im.unreadCount, timesEmitted('im:newMessage')]).toEqual([1, 1, 1])
    // Two frames for two deliveries: the repeat is answered as well, although the list, the count
    // and the events ignore it.
    expect(phone.socket().sent).toHaveLength(2)
  })

  it('fetches an unlisted conversation once, and adds to its row only what the row lacks', async () => {
    // The server's row already includes message 1, as its time shows, but not message 2. The right
    // count is therefore 1 + 1 = 2, not 3.
    const data = { conversationId: UNLISTED, unreadCount: 1, lastMessageTimeMs: row(1).sendTimeMs }
    const calls = fakeServer(() => ({ code: 0, data }))
    // Both messages miss the same row at the same moment, and have to share one request for it.
    push({ type: 'offline_messages', data: [incoming(UNLISTED, 1), incoming(UNLISTED, 2)] })
    await vi.waitFor(() => expect(timesEmitted('im:newMessage')).toBe(2))
    expect(calls).toHaveLength(1)
    expect(phone.im.conversations[0]).toMatchObject({ id: UNLISTED, unread: 2, last: 'text 2' })
    expect(phone.im.unreadCount).toBe(2)
  })

  it('counts nothing again that the server had counted, even when messages share one time', async () => {
    const sendTimeMs = 1_800_000_000_000
    const counted = { lastMessageTimeMs: sendTimeMs, lastMessageContent: 'text 2', unreadCount: 2 }
    const list = [{ conversationId: PLAIN, ...counted }]
    fakeServer(() => ({ code: 0, data: { list } }))
    phone.im.SET_CONVERSATIONS(listed(list))
    await phone.im.refreshUnreadCount()
    // Messages 1 and 2 are in the server's count of 2, and message 3 is not. With one time for all
    // three, comparing times cannot tell them apart, yet the count must end at 3.
    for (const id of [1, 2, 3]) push(incoming(PLAIN, id, { sendTimeMs }))
    expect([phone.im.unreadCount, phone.im.conversations]).toMatchObject([3, [{ unread: 3, last: 'text 3' }]])
  })

  it.each([
    ['unread', 1],
    ['read elsewhere', 0],
  ])('takes the text of a message that a recount found %s before it arrived', async (_, unreadCount) => {
    const last = { lastMessageTimeMs: row(1).sendTimeMs, lastMessageContent: 'text 1' }
    // The server has already dealt with message 1, mention included. When the frame arrives it
    // must add to neither count: 1 stays 1, and 0 stays 0 where the message was read on another
    // device.
    const counted = { ...last, unreadCount, pendingMentionCount: unreadCount }
    fakeServer(() => ({ code: 0, data: { list: [{ conversationId: PLAIN, ...counted }] } }))
    await phone.im.refreshUnreadCount()
    push(incoming(PLAIN, 1, { extraData: JSON.stringify({ mentions: [{ userId: `${MY_ID}` }] }) }))
    const expected = { unread: unreadCount, pendingMentionCount: unreadCount, last: 'text 1' }
    expect(phone.im.conversations[0]).toMatchObject(expected)
    expect(phone.im.unreadCount).toBe(unreadCount)
  })

  it('shows a location share as one card, until its room is empty', () => {
    const start = { type: 'location_share_start', conversationId: PLAIN, messageId: 5 }
    push(start)
    push(start)
    // Somebody left but others still share, so the card stays as it was.
    push({ type: 'location_share_end', conversationId: PLAIN, roomEmpty: false })
    expect([messages(), phone.im.unreadCount]).toMatchObject([[{ text: 'location_share_start' }], 1])
    push({ type: 'location_share_end', conversationId: PLAIN, roomEmpty: true })
    // Four frames give four events, including the repeated start and the end that changed nothing
    // on the card.
    expect([messages()[0]?.text, timesEmitted('location_share')]).toEqual(['location_share_end', 4])
  })

  it('wakes only the conversation that changed, and keeps its other messages', () => {
    push(incoming(PLAIN, 1))
    const [first] = messages()
    const read = vi.fn(() => messages(MUTED))
    const other = computed(read)
    // The first access runs the getter and records what it depends on. From then on a second call
    // of `read` would mean that a change in one chat wakes those who watch another.
    expect(other.value).toEqual([])
    push(incoming(PLAIN, 2))
    push({ type: 'recall', conversationId: PLAIN, messageId: '2', recallUserName: 'Ken' })
    expect([other.value, read.mock.calls.length]).toEqual([[], 1])
    // Compared by identity: the recall replaces message 2 and leaves the object of message 1
    // alone, so what is derived from that object need not be renewed.
    expect(messages()[0]).toBe(first)
    expect(messages()[1]).toMatchObject({ isRecalled: true, senderName: 'Ken' })
  })

  it('survives any value in any field of any frame, and logs no text', async () => {
    fakeServer(() => ({ code: 0, data: [] }))
    // Gives the receipts, recalls and acknowledgements below a real message with id 1 to hit;
    // otherwise they could pass by finding nothing.
    await say('mine', 1)
    // The last entry throws as soon as it is turned into a string or a number, since neither of
    // its two conversion members can be called.
    const odd = [null, true, -1, 1e300, '', 'SECRET', [], [null], { toString: 1, valueOf: 1 }]
    const types = [
      'message',
      'offline_messages',
      'send_ack',
      'error',
      'read',
      'read_receipt',
      'batch_read',
      'recall',
    ]
    const fields =
      'conversationId message data messageId clientMsgId sendTime sendTimeMs msg readCount lastReadMessageId fromMessageId toMessageId recallUserName nickName'
    const rowFields =
      'messageId clientMsgId content extraData fromUserId senderType fromNickName sendTime sendTimeMs recallTime'
    // A fresh id for each frame, so that a message is not skipped as a redelivery before its odd
    // field is looked at.
    let id = 100
    // Text that is not JSON, is cut off, or parses to something other than a frame with a string
    // as its type.
    for (const text of ['', 'SECRET', '{"content":"SECRET"', 'null', '[]', '{"type":{}}']) push(text)
    for (const value of odd) {
      // "constructor" is a name that each plain object inherits, so a lookup of handlers in an
      // object literal would find a function for it.
      for (const type of [...types, 'location_share_start', 'location_share_end', 'constructor'])
        for (const field of fields.split(' '))
          push({ ...incoming(PLAIN, id++), type, messageId: 1, [field]: value })
      // Sound JSON with odd values inside: parsing succeeds, and the trouble starts only where the
      // parts are used.
      const inside = JSON.stringify({
        mentions: [value],
        reply: value,
        title: value,
        duration: value,
        url: value,
      })
      for (let messageType = 1; messageType <= 10; messageType++) {
        for (const field of rowFields.split(' ')) push(incoming(PLAIN, id++, { messageType, [field]: value }))
        push(incoming(PLAIN, id++, { messageType, content: inside, extraData: inside }))
      }
    }
    // Handlers may be asynchronous, and a rejected one is logged later than its frame. The log is
    // complete only after this wait.
    await settle()

    const logged = vi.mocked(console.warn).mock.calls
    // `dispatch` passes the error of a rejected handler to `console.warn`, so an `Error` among the
    // arguments tells of a handler that gave up on a frame.
    expect(logged.flat().filter((entry) => entry instanceof Error)).toEqual([])
    expect(logged.filter(([line]) => String(line).includes('unreadable')).join()).not.toContain('SECRET')
    expect(messages().every(({ text, time }) => typeof text === 'string' && typeof time === 'string')).toBe(
      true,
    )
    expect(phone.websocket.isConnected).toBe(true)
  })
})

describe('sending', () => {
  it('keeps a message’s key through its acknowledgement and the next history page', async () => {
    const clientMsgId = await say('hello', 50)
    expect(messages()).toMatchObject([{ key: clientMsgId, id: 50, status: 'sent' }])
    // The history row has no `clientMsgId`, so it can be matched only by id 50. Without that match
    // the message would get a new key and a list on screen would build it anew.
    fakeServer(() => ({ code: 0, data: { list: [row(50, { fromUserId: MY_ID, readCount: 2 })] } }))
    await phone.im.loadConversationMessages({ conversationId: PLAIN })
    expect(messages()).toMatchObject([{ key: clientMsgId, from: 'me', status: 'read', readCount: 2 }])
  })

  // A bound of 999 lies above the ids used here, and the last receipt has no bound at all. Either
  // way, only what the server has accepted can have been read.
  it.each([
    { type: 'batch_read', toMessageId: 999 },
    { type: 'read_receipt', lastReadMessageId: 999 },
    { type: 'read_receipt' },
  ])('$type leaves unsent and failed messages alone', async (receipt) => {
    await say('arrived', 50)
    await say('on its way')
    push({ type: 'error', conversationId: PLAIN, clientMsgId: await say('refused'), msg: '发送过于频繁' })
    push({ ...receipt, conversationId: PLAIN })
    expect([statuses(), phone.toast()]).toEqual([['read', 'sending', 'failed'], '发送过于频繁'])
  })

  it('leaves a message sent when the server refuses its repeat', async () => {
    const clientMsgId = await say('hello', 50)
    // The acknowledgement has already proved that the message arrived, so an error for the same
    // `clientMsgId` can only concern a second attempt.
    push({ type: 'error', conversationId: PLAIN, clientMsgId })
    expect(statuses()).toEqual(['sent'])
  })

  it('leaves "read" when the acknowledgement comes late', async () => {
    const clientMsgId = await say('hello')
    // No server id is known yet, so the receipt names the message by its client id. The late
    // acknowledgement then fills in id and time without lowering "read" to "sent".
    push({ type: 'read', conversationId: PLAIN, messageId: clientMsgId })
    push({ type: 'send_ack', conversationId: PLAIN, clientMsgId, messageId: 50, sendTimeMs: 1000 })
    expect(messages()).toMatchObject([{ id: 50, status: 'read', sendTimeMs: 1000 }])
  })

  it('fails a video while the socket is down, and resends it without a path of the phone', async () => {
    const { im, socket } = phone
    socket().drop()
    const videoData = {
      duration: 4,
      posterUrl: 'https://x/p.jpg',
      localPosterPath: '_tmp/p.jpg',
      thumbUrl: '_tmp/t.jpg',
    }
    const message = await im.sendVideoMessage({
      conversationId: PLAIN,
      videoUrl: 'https://x/v.mp4',
      videoData,
    })
    // Nothing will send it by itself.
    expect([statuses(), phone.toast()]).toEqual([['failed'], undefined])
    // The path on the phone stays with the local message, where a screen can use it, and is kept
    // out of the frame.
    expect(message.localPosterPath).toBe('_tmp/p.jpg')

    socket().accept()
    expect(await im.resendMessage({ conversationId: PLAIN, message })).toBe(true)
    const [frame] = socket().sent
    expect(frame).toMatchObject({ type: 'video', clientMsgId: message.clientMsgId })
    // `thumbUrl` was a path on the phone as well, so the uploaded poster takes its place.
    expect(JSON.parse(String(frame?.extraData))).toMatchObject({ duration: 4, thumbUrl: 'https://x/p.jpg' })
    expect(JSON.stringify(frame)).not.toContain('_tmp')
  })

  it('still has after a restart what was refused or found no socket, until it has been sent', async () => {
    push({ type: 'error', conversationId: PLAIN, clientMsgId: await say('refused') })
    phone.socket().drop()
    const videoData = { posterUrl: 'https://x/p.jpg' }
    await phone.im.sendVideoMessage({ conversationId: PLAIN, videoUrl: 'https://x/v.mp4', videoData })
    const unsent = [
      { text: 'refused', status: 'failed' },
      { url: 'https://x/v.mp4', ...videoData, status: 'failed' },
    ]
    // The first restart finds both messages, resends them and has them acknowledged. The second
    // must find nothing, or a message already sent would be offered again.
    for (const isLeft of [true, false]) {
      await settle()
      phone = await startChatPhone()
      phone.im.initWebSocket()
      phone.socket().accept()
      expect(messages()).toMatchObject(isLeft ? unsent : [])
      for (const message of messages()) await phone.im.resendMessage({ conversationId: PLAIN, message })
      messages().forEach(({ clientMsgId }, index) =>
        push({ type: 'send_ack', conversationId: PLAIN, clientMsgId, messageId: index + 1 }),
      )
    }
  })

  it('waits for the socket for eight seconds at most', async () => {
    vi.useFakeTimers()
    phone.socket().drop()
    const inVain = phone.im.ensureConnected()
    // The first wait reaches its limit here, before the socket opens. The second starts
    // afterwards, so the same opening comes in time for it.
    await vi.advanceTimersByTimeAsync(8000)
    const inTime = phone.im.ensureConnected()
    phone.socket().accept()
    expect([await inVain, await inTime]).toEqual([false, true])
    vi.useRealTimers()
  })
})

describe('asking the server', () => {
  it('sums the unread of all pages, also if the last is given for ever, and keeps the total when one fails', async () => {
    // Page one gives 3, from a string, and nothing for the muted row. Page two gives 0 for the
    // negative count and 2 for the row that says `unread`: 5 in all.
    const first = [
      { id: 1, unreadCount: '3' },
      { id: 2, unreadCount: 5, isMuted: '1' },
    ]
    const last = [
      { id: 3, unreadCount: -1 },
      { id: 4, unread: 2 },
    ]
    // Page two is full as well, so the end is not evident and a third request follows. It brings
    // the same rows again, which must end the reading without adding another 2.
    const calls = fakeServer(() => ({ code: 0, data: { list: calls.length === 1 ? first : last } }))
    expect([await phone.im.refreshUnreadCount({ pageSize: 2 }), calls.length]).toEqual([5, 3])
    fakeServer(() => ({ code: 500 }))
    // A failed recount answers 0 to its caller but leaves the stored total at 5.
    expect([await phone.im.refreshUnreadCount(), phone.im.unreadCount]).toEqual([0, 5])
  })

  it('keeps the later of two recounts when their replies cross', async () => {
    const { reply, release } = heldReply()
    const calls = fakeServer(() => (calls.length > 1 ? { code: 0, data: { list: [{ unread: 1 }] } } : reply))
    const slow = phone.im.refreshUnreadCount()
    await phone.im.refreshUnreadCount()
    // The older request is answered last, with 7. It knows less than the newer one, whose 1 has to
    // stand.
    release({ code: 0, data: { list: [{ unread: 7 }] } })
    await slow
    expect(phone.im.unreadCount).toBe(1)
  })

  it.each([PLAIN, MUTED])(
    'keeps a message that arrived in chat %i while the server was summing up',
    async (conversationId) => {
      const { reply, release } = heldReply()
      const isMuted = Number(conversationId === MUTED)
      const list = (unreadCount: number) => ({
        code: 0,
        data: { list: [{ conversationId, unreadCount, isMuted }] },
      })
      // The first sum was made before the message came and says 0; a later one has it and says 1.
      // Whichever the store settles on, the message must count exactly once.
      const calls = fakeServer(() => (calls.length > 1 ? list(1) : reply))
      const recount = phone.im.refreshUnreadCount()
      push(incoming(conversationId, 1))
      release(list(0))
      await recount
      expect([phone.im.findConversation(conversationId)?.unread, phone.im.unreadCount]).toEqual([
        1,
        1 - isMuted,
      ])
    },
  )

  it('keeps what goes on arriving during each of its sums', async () => {
    const calls = fakeServer(() => {
      // With each request one more message arrives that its reply does not include. The third
      // reply says 2 while three have come, so a final 3 means the store asked three times and
      // then added the newcomer itself.
      push(incoming(PLAIN, calls.length))
      return { code: 0, data: { list: [{ conversationId: PLAIN, unreadCount: calls.length - 1 }] } }
    })
    const total = await phone.im.refreshUnreadCount()
    expect([phone.im.findConversation(PLAIN)?.unread, phone.im.unreadCount, total]).toEqual([3, 3, 3])
  })

  it('counts the chat on screen as it was read here, not as the server still has it', async () => {
    phone.im.SET_CURRENT_CONVERSATION(PLAIN)
    fakeServer(() => ({
      code: 0,
      data: {
        list: [
          { conversationId: PLAIN, unreadCount: 2 },
          { conversationId: UNLISTED, unreadCount: 1 },
        ],
      },
    }))
    // The 2 of the chat on screen is left out, which leaves the 1 of the unlisted chat.
    expect(await phone.im.refreshUnreadCount()).toBe(1)
  })

  it('takes off the total what the recount found in a conversation, once that is read', async () => {
    const list = [
      { conversationId: PLAIN, unreadCount: 3 },
      { conversationId: UNLISTED, unreadCount: 1 },
    ]
    fakeServer(() => ({ code: 0, data: { list } }))
    await phone.im.refreshUnreadCount()
    // The row began without unread messages, so the 3 to take off must have come from the recount:
    // 4 - 3 = 1.
    phone.im.CLEAR_CONVERSATION_UNREAD(PLAIN)
    expect(phone.im.unreadCount).toBe(1)
  })

  it('marks muted conversations read too, and recounts when one of them fails', async () => {
    const list = [
      { conversationId: 1, unreadCount: 2 },
      { conversationId: 2, unreadCount: 1, isMuted: 1 },
      { conversationId: 3 },
    ]
    const calls = fakeServer(({ line }) =>
      line.includes('/1/read') ? { code: 500 } : { code: 0, data: { list } },
    )
    await expect(phone.im.clearUnreadConversations()).rejects.toMatchObject({ code: 500 })
    // Chat 3 has nothing unread and gets no request, hence two. The recount still finds 2 in chat
    // 1, whose request failed, and leaves the muted chat out.
    expect([calls.filter(({ line }) => line.startsWith('POST')).length, phone.im.unreadCount]).toEqual([2, 2])
  })

  it('keeps what the newest page cannot know of, and everything when the read is refused', async () => {
    push(incoming(PLAIN, 1))
    await say('pending')
    const { reply, release } = heldReply()
    fakeServer(() => reply)
    const loading = phone.im.loadConversationMessages({ conversationId: PLAIN, pageSize: 1 })
    push(incoming(PLAIN, 3))
    // The page holds just message 2. Message 1 was there before the read began and is not on the
    // page, so it goes; the unsent one and message 3, which came during the read, are unknown to
    // the page and stay.
    release({ code: 0, data: { list: [row(2)] } })
    expect((await loading).hasMore).toBe(true)
    expect(messages().map(({ text }) => text)).toEqual(['text 2', 'pending', 'text 3'])

    fakeServer(() => ({ code: 403 }))
    const refused = phone.im.loadConversationMessages({ conversationId: PLAIN })
    await expect(refused).rejects.toMatchObject({ code: 403 })
    expect(messages()).toHaveLength(3)
  })
})

describe('after an interruption', () => {
  // Plays the history endpoint: up to 100 rows older than `lastMessageId`, or the newest 100
  // without it. The position stands for the id, so `rows` must run from 1 without gaps; from 350
  // rows, a bound of 251 gives 151 to 250.
  const newest = (line: string, rows: object[]) => {
    const before = Number(/lastMessageId=(\d+)/.exec(line)?.[1] ?? Infinity)
    return { code: 0, data: { list: rows.filter((_, index) => index + 1 < before).slice(-100) } }
  }
  const history = (length: number) => Array.from({ length }, (_, index) => row(index + 1))
  const reconnect = () => {
    phone.im.initWebSocket()
    phone.socket().accept()
  }
  const sentContents = () => phone.socket().sent.flatMap(({ content }) => content ?? [])

  it('fills a gap of several pages behind what arrived since, and announces each message once', async () => {
    fakeServer(({ line }) => newest(line, history(30)))
    phone.im.SET_CURRENT_CONVERSATION(PLAIN)
    await phone.im.loadConversationMessages({ conversationId: PLAIN })
    const [first] = messages()
    phone.socket().drop()
    const calls = fakeServer(({ line }) => newest(line, history(350)))
    reconnect()
    push(incoming(PLAIN, 351))
    await vi.waitFor(() => expect(messages()).toHaveLength(351))
    expect(messages().map(({ id }) => id)).toEqual(Array.from({ length: 351 }, (_, index) => index + 1))
    expect(messages()[0]).toBe(first)
    // The pages begin at 251, 151, 51 and 1, and only the fourth reaches the 30 messages already
    // held. Announced are 31 to 350 and the pushed 351, which makes 321.
    expect([calls.length, timesEmitted('im:newMessage'), phone.im.unreadCount]).toEqual([4, 321, 0])
  })

  it('sends what the server lacks, in order, and leaves what a refused look could not settle to the user', async () => {
    const clientMsgId = await say('arrived')
    await phone.im.sendVideoMessage({ conversationId: PLAIN, videoUrl: 'https://x/v.mp4' })
    phone.socket().drop()
    await say('lost')
    await phone.im.sendTextMessage({ conversationId: MUTED, content: 'elsewhere' })
    // The one that arrived is more than two pages back by now.
    const rows = [row(1, { clientMsgId, fromUserId: MY_ID }), ...history(250).slice(1)]
    // The refused look leaves open whether "elsewhere" arrived. Sending it again might double it,
    // so it becomes "failed" and the choice is the user's.
    fakeServer(({ line }) => (line.includes(`/${MUTED}/`) ? { code: 403 } : newest(line, rows)))
    reconnect()
    // It must not overtake the two that still wait.
    await say('written meanwhile')
    await vi.waitFor(() => expect(sentContents()).toEqual(['https://x/v.mp4', 'lost', 'written meanwhile']))
    expect([statuses(), messages(MUTED)[0]?.status]).toEqual([
      ['sent', 'sending', 'sending', 'sending'],
      'failed',
    ])
  })

  it('asks again when the look fails, and drops one from before the present socket', async () => {
    vi.useFakeTimers()
    phone.socket().drop()
    await say('hello')
    const { reply, release } = heldReply()
    const calls = fakeServer(() => (calls.length === 1 ? reply : { code: 500 }))
    reconnect()
    phone.socket().drop()
    reconnect()
    // This answer belongs to the look begun on the earlier socket. It says that the message is
    // missing, but must not set off a send on the present one.
    release({ code: 0, data: { list: [] } })
    await vi.advanceTimersByTimeAsync(2500)
    // The look on the present socket meets a 500, which settles nothing, so the message goes on
    // waiting without being marked as failed.
    expect([sentContents(), statuses(), phone.toast()]).toEqual([[], ['sending'], undefined])
    await say('waits too')
    expect(phone.toast()).toBe('网络连接中，消息将自动发送')
    fakeServer(() => ({ code: 0, data: { list: [] } }))
    // Enough time for the next attempt, which now gets an answer. The two go out in the order in
    // which they were written.
    await vi.advanceTimersByTimeAsync(4000)
    expect(sentContents()).toEqual(['hello', 'waits too'])
    vi.useRealTimers()
  })

  it('goes on sending where a history page has settled the message whose answer was lost', async () => {
    const clientMsgId = await say('arrived')
    phone.socket().drop()
    fakeServer(() => ({ code: 0, data: { list: [row(1, { clientMsgId, fromUserId: MY_ID })] } }))
    // The page carries the client id and so proves the arrival. The message must also leave the
    // queue, or it would be sent again or hold up "next".
    await phone.im.loadConversationMessages({ conversationId: PLAIN })
    reconnect()
    await settle()
    await say('next')
    expect([sentContents(), statuses()]).toEqual([['next'], ['sent', 'sending']])
  })

  it('offers a retry in a conversation that was dissolved meanwhile, and asks no more', async () => {
    phone.socket().drop()
    await say('hello')
    // Unlike a 500, this is a definite answer about the conversation. Asking again would not
    // change it, so one request is enough.
    const calls = fakeServer(() => ({ code: 400, msg: '会话不存在' }))
    reconnect()
    await vi.waitFor(() => expect(statuses()).toEqual(['failed']))
    expect([calls.length, sentContents()]).toEqual([1, []])
  })

  it('still knows of a gap after the chat’s newest page has failed to load', async () => {
    fakeServer(({ line }) => newest(line, history(30)))
    phone.im.SET_CURRENT_CONVERSATION(PLAIN)
    await phone.im.loadConversationMessages({ conversationId: PLAIN })
    phone.socket().drop()
    fakeServer(() => ({ code: 500 }))
    // The failed load brought no rows and must not pass for a fresh newest page. `catchUp` still
    // has to see that the list ends at 30 and fetch 31 to 350.
    await expect(phone.im.loadConversationMessages({ conversationId: PLAIN })).rejects.toBeTruthy()
    fakeServer(({ line }) => newest(line, history(350)))
    await phone.im.catchUp(PLAIN)
    expect(messages()).toHaveLength(350)
  })

  it('announces none of the old messages of a chat that is only opening', async () => {
    phone.socket().drop()
    await say('hello')
    const { reply, release } = heldReply()
    // The first request is answered at once and the second held, so the 50 rows enter the list
    // while the load is still under way. They are history to this user, not news.
    const calls = fakeServer(({ line }) => (calls.length === 1 ? newest(line, history(50)) : reply))
    phone.im.SET_CURRENT_CONVERSATION(PLAIN)
    reconnect()
    const load = phone.im.loadConversationMessages({ conversationId: PLAIN })
    await vi.waitFor(() => expect(messages()).toHaveLength(51))
    release(newest('', history(50)))
    await load
    expect([timesEmitted('im:newMessage'), messages().at(-1)?.text]).toEqual([0, 'hello'])
  })

  it('offers a retry for what the full queue could not keep', async () => {
    const fill = Array.from({ length: 100 }, (_, index) => say(`${index}`))
    await Promise.all(fill)
    // The queue holds 100 messages, so number 101 goes out over the open socket without being kept
    // for a repeat. That it is lost shows only after the socket has dropped.
    await say('one too many')
    expect(statuses()).not.toContain('failed')
    phone.socket().drop()
    fakeServer(() => ({ code: 0, data: { list: [] } }))
    reconnect()
    await vi.waitFor(() => expect(sentContents()).toHaveLength(100))
    // Index 100 is the 101st message, the one the queue had no copy of.
    expect(statuses().indexOf('failed')).toBe(100)
  })

  it('shows what waits in the queue after a restart, also without a network', async () => {
    const extraData = { mentions: [{ userId: 9 }] }
    const fileDraft = { fileUrl: 'https://x/a.pdf', fileName: 'a.pdf', fileSize: 5, fileType: 'pdf' }
    phone.socket().drop()
    await phone.im.sendTextMessage({ conversationId: PLAIN, content: 'hello', extraData })
    await phone.im.sendFileMessage({ conversationId: PLAIN, ...fileDraft })
    // Taken from the old phone before it is replaced, as the yardstick for what the new one
    // restores. The new socket is never accepted, so the messages can come from storage alone.
    const written = messages()

    phone = await startChatPhone()
    phone.im.initWebSocket()
    expect(messages()).toMatchObject([
      { ...written[0], extraData, senderName: '' },
      { id: written[1]?.id, type: 'file', status: 'sending', ...fileDraft },
    ])
  })
})

describe('a day later', () => {
  afterEach(() => vi.useRealTimers())

  it('says nothing of a message that did arrive and whose answer was lost', async () => {
    // Only `Date` is faked. `settle` and `vi.waitFor` go on with real timers.
    vi.useFakeTimers({ toFake: ['Date'] })
    const clientMsgId = await say('arrived')
    phone.socket().drop()
    fakeServer(() => ({ code: 0, data: { list: [row(1, { clientMsgId, fromUserId: MY_ID })] } }))
    // At 25 hours the message is past the one-day limit, but the history shows that it arrived.
    // That has to be looked up before it is given up with a notice.
    vi.setSystemTime(Date.now() + 25 * 3_600_000)
    phone = await startChatPhone()
    phone.im.initWebSocket()
    phone.socket().accept()
    await settle()
    expect([statuses(), phone.toast()]).toEqual([['sent'], undefined])
  })

  it('leaves to the user what nobody expects any more, and sends it once when it is retried', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    fakeServer(() => ({ code: 0, data: { list: [] } }))
    const sent = () => phone.socket().sent.flatMap(({ content }) => content ?? [])
    // Moves the clock and starts the app anew, but leaves the socket unaccepted, so each step
    // decides for itself whether there is a network.
    const nextLaunch = async (hours: number) => {
      vi.setSystemTime(Date.now() + hours * 3_600_000)
      phone = await startChatPhone()
      phone.im.initWebSocket()
    }
    phone.socket().drop()
    await say('ten minutes late')
    await nextLaunch(20)
    await say('written later')
    expect([statuses(), phone.toast()]).toEqual([['sending', 'sending'], '网络连接中，消息将自动发送'])

    // Hour 25: the first message is 25 hours old and is given up, the second is 5 hours old and
    // still goes out.
    await nextLaunch(5)
    phone.socket().accept()
    await vi.waitFor(() => expect(sent()).toEqual(['written later']))
    expect(statuses()).toEqual(['failed', 'sending'])
    expect(phone.toast()).toContain('超过一天未能发出')

    // Also who looks into the chat only on the next day, and then has no network, finds the retry and may rely on it.
    await nextLaunch(20)
    const late = messages().find(({ text }) => text === 'ten minutes late')
    expect(late?.status).toBe('failed')
    // The retry at hour 45 starts the day afresh. At hour 65 the message is 65 hours old but was
    // retried 20 hours ago, so it is sent.
    await phone.im.resendMessage({ conversationId: PLAIN, message: late })
    await nextLaunch(20)
    phone.socket().accept()
    await vi.waitFor(() => expect(sent()).toContain('ten minutes late'))
    // The time of queueing serves the one-day limit on the phone and has no place in a frame.
    expect(phone.socket().sent).not.toContainEqual(expect.objectContaining({ queuedAt: expect.anything() }))
  })
})

describe('the end of a sign-in', () => {
  it('drops the replies, frames and sends that come after it', async () => {
    const { im, auth } = phone
    const { reply, release } = heldReply()
    fakeServer(() => reply)
    // Started while signed in and still waiting for the held reply when the sign-in ends.
    const late = [
      im.handleNewMessage(incoming(UNLISTED, 1)),
      im.loadConversationMessages({ conversationId: PLAIN }),
      im.refreshUnreadCount(),
    ]
    im.disconnectWebSocket()
    im.resetState()
    auth.removeToken()

    // One reply for three different requests, with something in it for each of them to store by
    // mistake.
    release({ code: 0, data: { conversationId: UNLISTED }, rows: [row(2, { unreadCount: 3 })] })
    push(incoming(PLAIN, 3))
    // Whether these calls reject or resolve does not matter here; what counts is that they leave
    // nothing in the store or in localStorage.
    await Promise.allSettled([...late, say('after an upload')])
    expect([im.conversations, im.messageMap.size, im.unreadCount]).toEqual([[], 0, 0])
    expect(Object.values(localStorage).join()).not.toContain('after an upload')
  })
})
