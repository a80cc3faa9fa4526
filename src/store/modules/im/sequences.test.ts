import { expect, it } from 'vitest'
import type { ImFrame } from '@/domain/im/frames'
import { MY_ID, startChatPhone } from '@/testing/chatPhone'
import { fakeServer } from '@/testing/fakeServer'
import '.'

const CHAT = 1
const STEPS = 60

/** The same numbers from 0 to 1 for the same seed. */
function randomFrom(seed: number) {
  let state = seed * 7919
  return () => (state = (state * 48_271) % 2_147_483_647) / 2_147_483_647
}

interface Row {
  messageId: number
  clientMsgId: unknown
  content: unknown
  fromUserId: number
  sendTimeMs: number
}

/** A server whose frames wait until the test lets them go: late, twice or never. */
function createServer() {
  const rows: Row[] = []
  const outbox: ImFrame[] = []
  const entryOf = (message: Row) => ({
    conversationId: CHAT,
    message,
    ...(message.fromUserId === MY_ID && { syncMode: 'self_sync' }),
  })
  const unread = () => rows.filter(({ fromUserId }) => fromUserId !== MY_ID).length

  function store(fromUserId: number, clientMsgId: unknown, content: unknown) {
    const row = { messageId: rows.length + 1, clientMsgId, content, fromUserId, sendTimeMs: rows.length + 1 }
    rows.push(row)
    return row
  }

  /** It drops no repeat, so one from the app shows. */
  function take({ type, clientMsgId, content }: ImFrame) {
    if (type !== 'text') return
    const { messageId, sendTimeMs } = store(MY_ID, clientMsgId, content)
    outbox.push({ type: 'send_ack', conversationId: CHAT, clientMsgId, messageId, sendTimeMs })
  }

  function answer({ line }: { line: string }) {
    const conversation = { conversationId: CHAT, unreadCount: unread(), lastMessageTimeMs: rows.length }
    if (line.includes('/messages')) return { code: 0, data: { list: rows } }
    return { code: 0, data: line.includes('?') ? { list: [conversation] } : conversation }
  }

  return { rows, outbox, entryOf, unread, store, take, answer }
}

it.each(Array.from({ length: 20 }, (_, index) => index + 1))(
  'sequence %i of sends, drops, redeliveries and restarts ends with the server’s history',
  async (seed) => {
    localStorage.clear()
    const random = randomFrom(seed)
    const pick = <Item>(items: Item[]) => items[Math.floor(random() * items.length)]
    const server = createServer()
    fakeServer(server.answer)
    const written: string[] = []
    let phone = await startChatPhone()

    const isOpen = () => phone.websocket.isConnected
    const push = (frame?: ImFrame) => frame && isOpen() && phone.socket().push(frame)
    const load = () => phone.im.loadConversationMessages({ conversationId: CHAT })
    const transmit = () => phone.sockets.flatMap(({ sent }) => sent.splice(0)).forEach(server.take)
    function reconnect() {
      if (isOpen()) return
      phone.im.initWebSocket()
      phone.socket().accept()
      push({ type: 'offline_messages', data: server.rows.slice(-3).map(server.entryOf) })
    }
    function send() {
      written.push(`mine ${written.length}`)
      return phone.im.sendTextMessage({ conversationId: CHAT, content: written.at(-1) ?? '' })
    }
    function peerSends() {
      const row = server.store(
        9,
        random() < 0.5 ? '' : `9_${server.rows.length}`,
        `theirs ${server.rows.length}`,
      )
      server.outbox.push({ type: 'message', ...server.entryOf(row) })
    }
    const deliverAny = () => push(server.outbox.splice(Math.floor(random() * server.outbox.length), 1)[0])
    function redeliver() {
      const row = pick(server.rows)
      push(row && { type: 'message', ...server.entryOf(row) })
    }
    const drop = () => phone.sockets.at(-1)?.drop()
    async function restart() {
      phone.im.disconnectWebSocket()
      phone = await startChatPhone()
    }
    const steps: (() => unknown)[] = [
      send,
      send,
      peerSends,
      deliverAny,
      deliverAny,
      redeliver,
      drop,
      reconnect,
      reconnect,
      load,
    ]

    for (let count = 0; count < STEPS; count++) {
      await (random() < 0.03 ? restart : pick(steps))?.()
      transmit()
      const texts = phone.im.getConversationMessages(CHAT).map(({ text }) => text)
      expect(texts).toEqual([...new Set(texts)])
    }
    reconnect()
    transmit()
    await phone.im.ensureConversationExists({ conversationId: CHAT })
    await load()
    await phone.im.refreshUnreadCount()
    while (server.outbox.length > 0) deliverAny()

    const received = server.rows.filter(({ fromUserId }) => fromUserId === MY_ID)
    expect(received.map(({ content }) => content)).toEqual(written)
    expect(phone.im.getConversationMessages(CHAT).map(({ id, text }) => [id, text])).toEqual(
      server.rows.map(({ messageId, content }) => [messageId, content]),
    )
    expect(phone.im.unreadCount).toBe(server.unread())
    phone.im.disconnectWebSocket()
  },
  20_000,
)
