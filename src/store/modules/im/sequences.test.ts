import { expect, it } from 'vitest'
import { mapConversationRow } from '@/domain/im/conversation'
import { MY_ID, startChatPhone } from '@/testing/chatPhone'
import { fakeServer } from '@/testing/fakeServer'
import { CHATS, createModelServer, entryOf, OPEN, PLAIN, type Row } from '@/testing/modelChatServer'
import { randomFrom } from '@/testing/random'
import '.'

const STEPS = 150
const PEER_ID = 9

const settle = () => new Promise((resolve) => setTimeout(resolve))

/** One phone and its server, with a network between them that delays, reorders, repeats and loses. */
async function startWorld(random: () => number) {
  const anyIndex = ({ length }: unknown[]) => Math.floor(random() * length)
  const takeAny = <Item>(items: Item[]) => items.splice(anyIndex(items), 1)[0]
  const anyChat = () => CHATS[anyIndex(CHATS)] ?? PLAIN
  const server = createModelServer()
  /** Each lets the reply to a read of the history go. */
  const slowReplies: (() => void)[] = []
  let isCalm = true
  let isRecounting = false
  fakeServer(async (call) => {
    // The app recounts by itself a second after a message from another device, which no step here can wait for.
    if (call.line.includes('/conversations?') && !isRecounting) return { code: 500 }
    const reply = server.answer(call)
    if (isCalm || !call.line.includes('/messages')) return reply
    if (random() < 0.4) await new Promise<void>((resolve) => slowReplies.push(resolve))
    if (random() < 0.2) throw new TypeError('Failed to fetch')
    return reply
  })

  /** The texts that the server has not been given yet. */
  const onTheirWay = new Set<unknown>()
  /** The rows of which this process of the app has been told. */
  const told = new Set<Row>()
  /** The rows that were there at the last recount. */
  let counted = new Set<Row>()
  let written = 0
  let phone = await launch()

  /** Starts the app in the chat `OPEN`, with the socket about to connect. */
  async function launch() {
    isCalm = true
    const started = await startChatPhone()
    for (const conversationId of CHATS) await started.im.ensureConversationExists({ conversationId })
    started.im.SET_CURRENT_CONVERSATION(OPEN)
    await started.im.loadConversationMessages({ conversationId: OPEN })
    started.im.initWebSocket()
    isCalm = false
    return started
  }
  const held = (chat: unknown) => phone.im.getConversationMessages(Number(chat))
  const findHeld = (row: Row) => held(row.conversationId).find(({ text }) => text === row.content)

  /** Whatever the frame, the total rises by the peer's messages that are new to the phone and not muted. */
  function push(frame: object, rows: Row[]) {
    if (!phone.websocket.isConnected) return
    const news = rows.filter((row) => row.fromUserId === PEER_ID && !findHeld(row) && !counted.has(row))
    const expected = phone.im.unreadCount + news.filter((row) => row.conversationId === PLAIN).length
    phone.socket().push(frame)
    expect(phone.im.unreadCount).toBe(expected)
    // An acknowledgement says nothing to a process that did not write the message.
    for (const row of rows) if (!('messageId' in frame) || findHeld(row)) told.add(row)
  }

  const deliver = (late = server.outbox.shift()) =>
    late && push(late.frame, late.tellsOf ? [late.tellsOf] : [])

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
        if (!isCalm && random() < 0.2) server.refuse(frame)
        else server.take(MY_ID, frame)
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
      const message = { conversationId: anyChat(), clientMsgId, content: `theirs ${number}` }
      // While the phone is cut off, another device of its user may acknowledge the message.
      if (phone.websocket.isConnected || random() < 0.5) server.take(PEER_ID, message)
      else server.store(PEER_ID, message)
    },
    writeOnAnotherDevice() {
      const number = server.rows.length
      const conversationId = anyChat()
      const message = { conversationId, clientMsgId: `other_${number}`, content: `elsewhere ${number}` }
      const row = server.store(MY_ID, message)
      push({ type: 'message', ...entryOf(row) }, [row])
    },
    deliver: () => deliver(takeAny(server.outbox)),
    redeliver() {
      const row = server.rows[anyIndex(server.rows)]
      if (row) push({ type: 'message', ...entryOf(row) }, [row])
    },
    drop() {
      takeFromWire()
      server.forgetRefusals()
      phone.sockets.at(-1)?.drop()
    },
    reconnect() {
      if (phone.websocket.isConnected) return
      phone.im.initWebSocket()
      const replayed = server.rows.slice(-3)
      const replay = { type: 'offline_messages', data: replayed.map(entryOf) }
      if (random() < 0.3) {
        // The app returns to the foreground, and the replay went to the socket that this replaces.
        const replaced = phone.socket()
        phone.im.initWebSocket({ forceReconnect: true })
        replaced.accept()
        replaced.push(replay)
        return phone.socket().accept()
      }
      phone.socket().accept()
      push(replay, replayed)
    },
    async askForHistory() {
      const conversationId = CHATS[anyIndex([PLAIN, OPEN])] ?? PLAIN
      void phone.im.loadConversationMessages({ conversationId }).catch(() => {})
      await settle()
    },
    async getHistory() {
      takeAny(slowReplies)?.()
      await settle()
    },
    async recount() {
      isRecounting = true
      await phone.im.refreshUnreadCount()
      isRecounting = false
      counted = new Set(server.rows)
    },
  }

  async function restart() {
    if (random() < 0.5) steps.transmit()
    else takeFromWire()
    server.forgetRefusals()
    phone.im.disconnectWebSocket()
    // Whatever the old process still waits for comes to nothing.
    phone.auth.removeAccessToken()
    told.clear()
    counted.clear()
    phone = await launch()
  }

  const isBusy = () => onTheirWay.size > 0 || CHATS.flatMap(held).some(({ status }) => status === 'sending')

  /** The network works, and everything that waits on either side arrives. */
  async function calmDown() {
    isCalm = true
    steps.drop()
    phone.im.initWebSocket()
    phone.socket().accept()
    for (let round = 0; round < 5 || (isBusy() && round < 200); round++) {
      for (const release of slowReplies.splice(0)) release()
      await settle()
      steps.transmit()
      while (server.outbox.length > 0) deliver()
    }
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

  return { server, steps, deliver, restart, calmDown, expectStoredOnce, onTheirWay, held, im: () => phone.im }
}

it.each(Array.from({ length: 20 }, (_, index) => index + 1))(
  'sequence %i of sends, cuts, redeliveries and restarts ends with the server’s history on screen',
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
    await world.calmDown()
    world.expectStoredOnce()

    expect([...world.onTheirWay], 'written and never sent').toEqual([])
    for (const chat of CHATS) {
      const statuses = world.held(chat).map(({ status }) => status)
      expect(statuses, 'own messages that wait for ever').not.toContain('sending')
    }
    const shown = world.held(OPEN).filter(({ status }) => status !== 'failed')
    expect(shown.map(({ text }) => text)).toEqual(server.rowsOf(OPEN).map(({ content }) => content))

    // Frames that were held back until after a recount are in it already.
    for (let late = 0; late < 4; late++)
      server.take(PEER_ID, { conversationId: PLAIN, content: `late ${late}` })
    await steps.recount()
    im().SET_CONVERSATIONS(server.conversationRows().flatMap((row) => mapConversationRow(row, 0) ?? []))
    server.take(PEER_ID, { conversationId: PLAIN, content: 'new' })
    while (server.outbox.length > 0) world.deliver()
    expect([im().unreadCount, im().findConversation(PLAIN)?.unread]).toEqual(
      Array(2).fill(server.unreadOf(PLAIN)),
    )
    im().disconnectWebSocket()
  },
  20_000,
)
