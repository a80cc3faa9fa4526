import { expect, it } from 'vitest'
import { MY_ID, startChatPhone } from '@/testing/chatPhone'
import { fakeServer } from '@/testing/fakeServer'
import { CHATS, createModelServer, entryOf, PLAIN, type Row } from '@/testing/modelChatServer'
import '.'

const STEPS = 120
const PEER_ID = 9

/** The same numbers from 0 to 1 for the same seed. */
function randomFrom(seed: number) {
  let state = seed * 7919
  return () => (state = (state * 48_271) % 2_147_483_647) / 2_147_483_647
}

/** One phone and its server, with a network between them that delays, reorders, repeats and loses. */
async function startWorld(random: () => number) {
  const anyIndex = ({ length }: unknown[]) => Math.floor(random() * length)
  const takeAny = <Item>(items: Item[]) => items.splice(anyIndex(items), 1)[0]
  const anyChat = () => CHATS[anyIndex(CHATS)] ?? PLAIN
  const server = createModelServer()
  /** Each lets the reply to a history load go, and waits until the store has taken it. */
  const slowReplies: (() => Promise<unknown>)[] = []
  let nextReplyDue: Promise<void> | undefined
  fakeServer((call) => {
    const reply = server.answer(call)
    return (call.line.includes('/messages') && nextReplyDue?.then(() => reply)) || reply
  })

  /** The texts that the server has not been given yet, or has refused. */
  const onTheirWay = new Set<unknown>()
  /** The rows of which this process of the app has been told. */
  const told = new Set<Row>()
  let written = 0
  let phone = await launch()

  async function launch() {
    const started = await startChatPhone()
    for (const conversationId of CHATS) await started.im.ensureConversationExists({ conversationId })
    return started
  }
  const held = (chat: unknown) => phone.im.getConversationMessages(Number(chat))
  const findHeld = (row: Row) => held(row.conversationId).find(({ text }) => text === row.content)

  /** Whatever the frame, the total rises by the peer's messages that are new to the phone and not muted. */
  function push(frame: object, rows: Row[]) {
    if (!phone.websocket.isConnected) return
    const news = rows.filter((row) => row.fromUserId === PEER_ID && !findHeld(row))
    const expected = phone.im.unreadCount + news.filter((row) => row.conversationId === PLAIN).length
    phone.socket().push(frame)
    expect(phone.im.unreadCount).toBe(expected)
    // An acknowledgement says nothing to a process that did not write the message.
    for (const row of rows) if (!('messageId' in frame) || findHeld(row)) told.add(row)
  }

  const takeFromWire = () =>
    phone.sockets.flatMap(({ sent }) => sent.splice(0)).filter(({ type }) => type === 'text')

  const steps = {
    send() {
      const content = `mine ${written++}`
      onTheirWay.add(content)
      return phone.im.sendTextMessage({ conversationId: anyChat(), content })
    },
    transmit() {
      for (const frame of takeFromWire()) {
        if (random() < 0.2) server.refuse(frame)
        else server.store(MY_ID, frame)
        onTheirWay.delete(frame.content)
      }
    },
    resend() {
      const conversationId = anyChat()
      const message = held(conversationId).find(({ status }) => status === 'failed')
      if (message) onTheirWay.add(message.text)
      return phone.im.resendMessage({ conversationId, message })
    },
    peerSends() {
      const number = server.rows.length
      const clientMsgId = random() < 0.5 ? '' : `${PEER_ID}_${number}`
      server.store(PEER_ID, { conversationId: anyChat(), clientMsgId, content: `theirs ${number}` })
    },
    deliver() {
      const late = takeAny(server.outbox)
      if (late) push(late.frame, late.tellsOf ? [late.tellsOf] : [])
    },
    redeliver() {
      const row = server.rows[anyIndex(server.rows)]
      if (row) push({ type: 'message', ...entryOf(row) }, [row])
    },
    drop() {
      for (const lost of takeFromWire()) onTheirWay.delete(lost.content)
      phone.sockets.at(-1)?.drop()
    },
    reconnect() {
      if (phone.websocket.isConnected) return
      phone.im.initWebSocket()
      phone.socket().accept()
      const replayed = server.rows.slice(-3)
      push({ type: 'offline_messages', data: replayed.map(entryOf) }, replayed)
    },
    async askForHistory() {
      let release = () => {}
      nextReplyDue = new Promise((resolve) => (release = resolve))
      const loaded = phone.im.loadConversationMessages({ conversationId: anyChat() })
      await new Promise((resolve) => setTimeout(resolve))
      nextReplyDue = undefined
      slowReplies.push(() => Promise.all([release(), loaded]))
    },
    getHistory: () => takeAny(slowReplies)?.(),
  }

  async function restart() {
    steps.transmit()
    phone.im.disconnectWebSocket()
    told.clear()
    phone = await launch()
  }

  /** Holds after every step, with or without a history load. */
  function expectStoredOnce() {
    for (const stored of [
      server.rows.map(({ content }) => content),
      CHATS.flatMap(held).map(({ text }) => text),
    ])
      expect(stored).toEqual([...new Set(stored)])
    expect([...told].map((row) => findHeld(row)?.id)).toEqual([...told].map(({ messageId }) => messageId))
  }

  return { server, steps, restart, expectStoredOnce, onTheirWay, held, im: () => phone.im }
}

it.each(Array.from({ length: 20 }, (_, index) => index + 1))(
  'sequence %i of sends, drops, redeliveries and restarts ends with the server’s history',
  async (seed) => {
    localStorage.clear()
    const random = randomFrom(seed)
    const world = await startWorld(random)
    const { server, steps, im } = world
    const choices = [...Object.values(steps), steps.send, steps.deliver, steps.deliver, steps.reconnect]

    for (let count = 0; count < STEPS; count++) {
      await (random() < 0.015 ? world.restart : choices[Math.floor(random() * choices.length)])?.()
      world.expectStoredOnce()
    }
    steps.reconnect()
    steps.transmit()
    for (const conversationId of CHATS) await im().loadConversationMessages({ conversationId })
    await im().refreshUnreadCount()
    while (server.outbox.length > 0) steps.deliver()
    world.expectStoredOnce()

    expect([...world.onTheirWay], 'queued and never sent').toEqual([])
    for (const chat of CHATS) {
      const history = server.rowsOf(chat).map(({ messageId, content }) => [messageId, content])
      const held = world.held(chat)
      expect(held.slice(0, history.length).map(({ id, text }) => [id, text])).toEqual(history)
      // What the server never got stays after them, and does not pass for sent.
      for (const { status } of held.slice(history.length)) expect(status).toMatch(/sending|failed/)
    }
    expect(im().unreadCount).toBe(server.unreadOf(PLAIN))
    im().disconnectWebSocket()
  },
  20_000,
)
