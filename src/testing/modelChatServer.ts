import type { ImFrame } from '@/domain/im/frames'
import { MY_ID } from './chatPhone'
import type { SentCall } from './fakeServer'

export const PLAIN = 1
const MUTED = 2
/** On screen, and so always read. */
export const OPEN = 3
export const CHATS = [PLAIN, MUTED, OPEN]

export interface Row {
  conversationId: unknown
  messageId: number
  clientMsgId: unknown
  content: unknown
  fromUserId: number
  sendTimeMs: number
}

export const entryOf = (message: Row) => ({
  conversationId: message.conversationId,
  message,
  ...(message.fromUserId === MY_ID && { syncMode: 'self_sync' }),
})

/** A chat server whose frames wait in `outbox` until the test lets them go: late, twice or never. */
export function createModelServer() {
  const rows: Row[] = []
  const outbox: { frame: ImFrame; tellsOf?: Row }[] = []
  const rowsOf = (chat: number) => rows.filter(({ conversationId }) => conversationId === chat)
  const unreadOf = (chat: number) =>
    chat === OPEN ? 0 : rowsOf(chat).filter(({ fromUserId }) => fromUserId !== MY_ID).length

  /** It drops no repeat, so one from the app shows. */
  function store(fromUserId: number, { conversationId, clientMsgId, content }: Partial<ImFrame>) {
    const messageId = rows.length + 1
    const row = { conversationId, messageId, clientMsgId, content, fromUserId, sendTimeMs: messageId }
    rows.push(row)
    return row
  }

  /** Stores a message and tells the phone of it. */
  function take(fromUserId: number, sent: Partial<ImFrame>) {
    const row = store(fromUserId, sent)
    const { conversationId, clientMsgId, messageId, sendTimeMs } = row
    const ack = { type: 'send_ack', conversationId, clientMsgId, messageId, sendTimeMs }
    outbox.push({ frame: fromUserId === MY_ID ? ack : { type: 'message', ...entryOf(row) }, tellsOf: row })
  }

  function refuse({ conversationId, clientMsgId }: ImFrame) {
    outbox.push({ frame: { type: 'error', conversationId, clientMsgId } })
  }

  /** The answers to a socket die with it. An acknowledgement may come late all the same: it would do no harm. */
  function forgetRefusals() {
    const kept = outbox.filter(({ frame }) => frame.type !== 'error')
    outbox.splice(0, outbox.length, ...kept)
  }

  function conversationRow(conversationId: number) {
    const last = rowsOf(conversationId).at(-1)
    return {
      conversationId,
      isMuted: Number(conversationId === MUTED),
      unreadCount: unreadOf(conversationId),
      lastMessageTimeMs: last?.sendTimeMs,
      lastMessageContent: last?.content,
    }
  }

  const conversationRows = () => CHATS.map(conversationRow)

  function answer({ line }: SentCall) {
    const chat = Number(/conversations\/(\d+)/.exec(line)?.[1])
    if (line.includes('/messages')) return { code: 0, data: { list: pageOf(chat, line) } }
    return { code: 0, data: chat ? conversationRow(chat) : { list: conversationRows() } }
  }

  function pageOf(chat: number, line: string) {
    const asked = (name: string) => Number(new RegExp(`${name}=(\\d+)`).exec(line)?.[1]) || Infinity
    const before = asked('lastMessageId')
    return rowsOf(chat)
      .filter(({ messageId }) => messageId < before)
      .slice(-asked('pageSize'))
  }

  return { rows, outbox, rowsOf, unreadOf, conversationRows, store, take, refuse, forgetRefusals, answer }
}
