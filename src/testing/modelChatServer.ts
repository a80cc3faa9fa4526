import type { ImFrame } from '@/domain/im/frames'
import { MY_ID } from './chatPhone'
import type { SentCall } from './fakeServer'

export const PLAIN = 1
const MUTED = 2
export const CHATS = [PLAIN, MUTED]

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
  const unreadOf = (chat: number) => rowsOf(chat).filter(({ fromUserId }) => fromUserId !== MY_ID).length

  /** It drops no repeat, so one from the app shows. */
  function store(fromUserId: number, { conversationId, clientMsgId, content }: Partial<ImFrame>) {
    const messageId = rows.length + 1
    const row = { conversationId, messageId, clientMsgId, content, fromUserId, sendTimeMs: messageId }
    rows.push(row)
    const ack = { type: 'send_ack', conversationId, clientMsgId, messageId, sendTimeMs: messageId }
    outbox.push({ frame: fromUserId === MY_ID ? ack : { type: 'message', ...entryOf(row) }, tellsOf: row })
  }

  function refuse({ conversationId, clientMsgId }: ImFrame) {
    outbox.push({ frame: { type: 'error', conversationId, clientMsgId } })
  }

  const conversationRow = (conversationId: number) => ({
    conversationId,
    isMuted: Number(conversationId === MUTED),
    unreadCount: unreadOf(conversationId),
    lastMessageTimeMs: rowsOf(conversationId).at(-1)?.sendTimeMs,
  })

  function answer({ line }: SentCall) {
    const chat = Number(/conversations\/(\d+)/.exec(line)?.[1])
    if (line.includes('/messages')) return { code: 0, data: { list: rowsOf(chat) } }
    return { code: 0, data: chat ? conversationRow(chat) : { list: CHATS.map(conversationRow) } }
  }

  return { rows, outbox, rowsOf, unreadOf, store, refuse, answer }
}
