/*
 * Drives the messaging client against a fake phone, server and clock, to pin down what it queues,
 * resends, acknowledges and when it reconnects. Each test begins with a socket that has been asked
 * for but not accepted, so `accept()` decides when the client counts as connected. `socket()` is
 * called afresh after each reconnect, since the client then uses a new one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { MY_ID, startChatPhone } from '@/testing/chatPhone'
import { fakeServer } from '@/testing/fakeServer'
import '.'

const QUEUE_KEY = `im_ws_message_queue_v1_${MY_ID}`
let phone: Awaited<ReturnType<typeof startChatPhone>>

async function start() {
  phone = await startChatPhone()
  fakeServer(() => ({ code: 0, data: { list: [] } }))
  phone.websocket.connect(MY_ID)
}

// The store is emptied before `start`, because `connect` loads the user's stored queue.
beforeEach(async () => {
  localStorage.clear()
  await start()
  vi.useFakeTimers()
})
// The client disconnects while the clock is still fake, so its reconnect and heartbeat timers are
// cleared on the clock that set them.
afterEach(() => {
  phone.websocket.disconnect()
  vi.useRealTimers()
})

it('keeps a hundred messages, each once, until the server has answered them, and refuses other frames', async () => {
  const send = (number: number) =>
    phone.websocket.send({ type: 'text', conversationId: '12', clientMsgId: `c_${number}` })
  // The second call finds its client id in the queue already and returns true without adding a
  // copy.
  expect([send(0), send(0)]).toEqual([true, true])
  // With no open socket, false means that the frame was neither sent nor queued.
  expect([phone.websocket.sendVideo(12, 'https://v'), phone.websocket.sendReadReceipt(12)]).toEqual([
    false,
    false,
  ])
  // With `c_0` these make a hundred, the limit, so the next one is refused and the older ones
  // stay.
  for (let number = 1; number < 100; number++) send(number)
  expect(send(100)).toBe(false)

  // The first round leaves all messages unanswered, so the second can only get its hundred from
  // the store. An `error` answer, as for `c_7`, ends the wait just as a `send_ack` does.
  for (const isAnswered of [false, true]) {
    phone.websocket.disconnect()
    await start()
    phone.socket().accept()
    const { sent } = phone.socket()
    await vi.waitFor(() => expect(sent).toHaveLength(100))
    expect([sent[0], sent[99]?.clientMsgId]).toEqual([
      { type: 'text', conversationId: 12, clientMsgId: 'c_0' },
      'c_99',
    ])
    if (!isAnswered) continue
    for (const { clientMsgId } of sent)
      phone
        .socket()
        .push({ type: clientMsgId === 'c_7' ? 'error' : 'send_ack', conversationId: 12, clientMsgId })
  }
  expect(localStorage.getItem(QUEUE_KEY)).toBe('[]')
})

it('leaves in the store what another tab has yet to send', () => {
  const { websocket, socket } = phone
  socket().accept()
  const theirs = JSON.stringify([JSON.stringify({ type: 'text', content: 'theirs', clientMsgId: 'tab' })])
  localStorage.setItem(QUEUE_KEY, theirs)
  // A browser tells only the other tabs of a change to the store, so the event is made by hand.
  const news = { key: QUEUE_KEY, newValue: theirs, storageArea: localStorage }
  window.dispatchEvent(new StorageEvent('storage', news))
  websocket.send({ type: 'text', conversationId: 1, content: 'mine', clientMsgId: 'own' })
  expect(localStorage.getItem(QUEUE_KEY)).toMatch(/theirs.*mine/)
  socket().push({ type: 'send_ack', conversationId: 1, clientMsgId: 'own' })
  // The answer removes `own` alone, as `keep` applies each change to the stored list and not just
  // to this tab's own.
  expect(localStorage.getItem(QUEUE_KEY)).toBe(theirs)
})

it('takes a socket that has closed unnoticed for a failed send, and loses nothing', async () => {
  const { websocket, socket } = phone
  socket().accept()
  socket().close()
  expect(websocket.sendText(1, 'hello')).toBe(true)
  expect(websocket.isConnected).toBe(false)

  // The first delay is one second plus a random part below one second, so two seconds cover it.
  vi.advanceTimersByTime(2000)
  socket().accept()
  await vi.waitFor(() =>
    expect(socket().sent).toMatchObject([
      { content: 'hello', clientMsgId: expect.stringMatching(/^4_1_\d+_\w{9}$/) },
    ]),
  )
  socket().close()
  // A video is not kept for later, so here the failed send is reported as false.
  expect(websocket.sendVideo(1, 'https://v')).toBe(false)
})

it('backs off, gives up after ten attempts, and starts anew for a message or a regained network', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const { websocket, socket, sockets, toast } = phone
  // Runs timers until a new socket is asked for, or none are left, and gives the milliseconds that
  // took.
  function nextDelay() {
    const [count, since] = [sockets.length, Date.now()]
    while (sockets.length === count && vi.getTimerCount() > 0) vi.advanceTimersToNextTimer()
    return Date.now() - since
  }
  const delays = Array.from({ length: 10 }, () => (socket().drop(), nextDelay() / 1000))
  // Without the random part the delay is 1000 * 2 ** attempts: the fifth is 16 seconds, and the
  // sixth would be 32 but is capped at 30.
  expect(delays).toEqual([1, 2, 4, 8, 16, 30, 30, 30, 30, 30])
  socket().drop()
  expect(toast()).toBe('连接失败，请检查网络')

  websocket.sendText(1, 'hello')
  expect(nextDelay()).toBe(1000)
  socket().drop()
  window.dispatchEvent(new Event('online'))
  // One socket from the start, ten retries, one for the message and one for the regained network.
  expect(sockets).toHaveLength(13)

  websocket.disconnect()
  window.dispatchEvent(new Event('online'))
  websocket.sendText(1, 'later')
  vi.advanceTimersByTime(60_000)
  expect(sockets).toHaveLength(13)
})

it('comes back ever more slowly while its sockets keep breaking, and at once after one that held', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const { socket, sockets } = phone
  function breakAfter(ms: number) {
    socket().accept()
    vi.advanceTimersByTime(ms)
    const [count, since] = [sockets.length, Date.now()]
    socket().drop()
    while (sockets.length === count && vi.getTimerCount() > 0) vi.advanceTimersToNextTimer()
    return (Date.now() - since) / 1000
  }
  // Each opening cuts the count of attempts to at most 5, so short-lived sockets stay at 30
  // seconds and never reach the limit of ten. The life of 31 seconds includes the heartbeat at 30,
  // which sets the count to 0: the next delays are 1 and 2.
  const lives = [500, 500, 500, 500, 500, ...Array<number>(8).fill(500), 31_000, 500]
  expect(lives.map(breakAfter)).toEqual([1, 2, 4, 8, 16, ...Array<number>(8).fill(30), 1, 2])
})

it('ignores a replaced socket, and beats on the current one', () => {
  const { websocket, socket } = phone
  const old = socket()
  old.accept()
  websocket.connect(MY_ID, { forceReconnect: true })
  socket().accept()
  old.drop()
  // Beats fall at 30 and 60 seconds. A third would mean that the old socket's timer had survived.
  vi.advanceTimersByTime(60_000)
  expect([old.sent, socket().sent]).toEqual([[], [{ type: 'heartbeat' }, { type: 'heartbeat' }]])
})

it('acknowledges messages only, as text or bytes, even when a handler throws', () => {
  const { websocket, socket } = phone
  const heard: string[] = []
  websocket.onMessage(() => {
    throw new Error('broken')
  })
  websocket.onPersistentMessage(({ type }) => heard.push(type))
  socket().accept()
  // The leading byte order mark has to be gone before parsing, since `JSON.parse` rejects it.
  const bytes = new TextEncoder().encode('\uFEFF{"type":"message","message":{"messageId":7,"content":"車"}}')
  socket().push(bytes.buffer)
  socket().push({ type: 'message' })
  socket().push({ type: 'recall', message: { messageId: 8 } })
  expect(heard).toEqual(['message', 'message', 'recall'])
  // The second frame has no message id and the third is not of type `message`, so neither is
  // acknowledged.
  expect(socket().sent).toEqual([{ type: 'ack', messageId: 7 }])
})
