/*
 * Puts the messaging store together from parts that share one `state`, and routes socket frames to
 * them. The connection hands each frame to `dispatch`, which looks up the handler by type. `seams`
 * joins history loads with the catch-up after an interruption, and `unsent` joins that catch-up
 * with sending.
 */
import { defineStore } from 'pinia'
import type { ImFrame } from '@/domain/im/frames'
import { createCatchUp } from './catchUp'
import { createConnection } from './connection'
import './events'
import { createHistory } from './history'
import { createReceipts } from './receipts'
import { createReceiving } from './receiving'
import { createSeams } from './seams'
import { createSending } from './sending'
import { createImState } from './state'
import { createUnread } from './unread'
import { createUnsent } from './unsent'

/** The one source of conversations, messages and unread counts; screens derive from it. */
export const useImStore = defineStore('im', () => {
  const state = createImState()
  const seams = createSeams(state)
  const unsent = createUnsent(state)
  // What is named on its own in these destructurings connects the parts and stays out of the
  // public store; the rest is spread into it below.
  const { showWaiting, ...catchingUp } = createCatchUp(state, seams, unsent)
  // `dispatch` is hoisted and can be passed already here, but it reads `frameHandlers`, so no
  // frame may arrive before that map is filled.
  const { connectNow, ...connection } = createConnection(dispatch, showWaiting)
  const { handleSendAck, handleSendError, ...sending } = createSending(state, connectNow, unsent)
  const { recountSoon, ...unread } = createUnread(state)
  const { handleLocationShare, ...receiving } = createReceiving(state, recountSoon)
  const receipts = createReceipts(state)

  // A `Map` rather than an object, so that a type such as "constructor" finds no inherited member.
  const frameHandlers = new Map<string, (frame: ImFrame) => Promise<void> | void>([
    ['connect', () => connection.SET_CONNECTED(true)],
    ['message', receiving.handleNewMessage],
    ['offline_messages', receiving.handleOfflineMessages],
    ['send_ack', handleSendAck],
    ['error', handleSendError],
    ['read', receipts.handleReadReceipt],
    ['read_receipt', receipts.handleReadReceiptNotify],
    ['batch_read', receipts.handleBatchReadReceipt],
    ['recall', receipts.handleRecallMessage],
    ['location_share_start', handleLocationShare],
    ['location_share_start_ack', handleLocationShare],
    ['location_share_update', handleLocationShare],
    ['location_share_end', handleLocationShare],
  ])

  function dispatch(frame: ImFrame) {
    const handle = frameHandlers.get(frame.type)
    if (!handle) return console.debug('[im] unhandled frame', frame.type)
    // Handlers without a promise return undefined, hence the optional call. The log names the type
    // and leaves out the content.
    handle(frame)?.catch((error: unknown) => console.warn('[im] frame handler failed', frame.type, error))
  }

  /** Leaves nothing of the user for the next one. */
  function resetState() {
    state.messageMap.clear()
    seams.clear()
    state.SET_CONVERSATIONS([])
    state.SET_CURRENT_CONVERSATION(null)
    state.UPDATE_UNREAD_COUNT(0)
    state.takeSummedRows([], new Map())
  }

  return {
    ...state,
    ...connection,
    ...receiving,
    ...receipts,
    ...sending,
    ...unread,
    ...createHistory(state, seams),
    ...catchingUp,
    resetState,
  }
})
