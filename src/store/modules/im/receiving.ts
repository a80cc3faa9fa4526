import { getConversation } from '@/api/im/conversations'
import {
  isCounted,
  isMutedOrFolded,
  lastMessageFields,
  mapConversationRow,
  pendingMentionFields,
  type ImConversation,
} from '@/domain/im/conversation'
import type { ImFrame } from '@/domain/im/frames'
import type { ImMessage } from '@/domain/im/message'
import { mapMessageRow } from '@/domain/im/messageRow'
import { ownCopyRule } from '@/domain/im/receipts'
import { buildShareCard, endShareCard } from '@/domain/im/shareCard'
import { idOf, isSameId } from '@/domain/im/wire'
import { isRecord, toArray, toRecord, type Id, type MaybeId } from '@/domain/values'
import { bus } from '@/platform/bus'
import { useUserStore } from '@/store/modules/user'
import { noteSession } from '@/utils/auth'
import { errorText, quietly } from '@/utils/request'
import { websocket } from '@/utils/websocket'
import type { ImState } from './state'

interface Entry extends Record<string, unknown> {
  conversationId?: unknown
  /** A server row. */
  message?: unknown
  /** "self_sync" marks the server's copy of a message that the user sent, from this device or another. */
  syncMode?: unknown
}

/** Turns what others send into stored messages, previews and unread counts. */
export function createReceiving(state: ImState, recountSoon: () => unknown) {
  const fetches = new Map<string, Promise<ImConversation | null>>()

  async function fetchConversation(conversationId: Id) {
    try {
      const { data } = await getConversation(conversationId, quietly)
      const fetched = mapConversationRow(data, Date.now())
      if (fetched) state.UPSERT_CONVERSATION(fetched)
      return fetched
    } catch (error) {
      console.warn('[im] conversation could not be fetched', conversationId, errorText(error))
      return null
    }
  }

  /** Never rejects. Those who ask for one conversation at the same time share a request. */
  function ensureConversationExists({ conversationId }: { conversationId: MaybeId }) {
    const known = conversationId ? state.findConversation(conversationId) : null
    if (known || !conversationId) return Promise.resolve(known ?? null)
    const key = String(conversationId)
    const fetch = fetches.get(key) ?? fetchConversation(conversationId).finally(() => fetches.delete(key))
    fetches.set(key, fetch)
    return fetch
  }

  /** Counts a new message, unless the server had done so before it arrived, and makes it its conversation's last. */
  function noteArrival(conversationId: Id, message: ImMessage, { isOwn = false } = {}) {
    const conversation = state.findConversation(conversationId)
    const held = state.getConversationMessages(conversationId)
    const isUnread = !isOwn && !isSameId(state.currentConversationId.value, conversationId)
    const isInTotal = isCounted(message, state.getTotalCountedUpTo(conversationId), held)
    if (isUnread && !isInTotal && !isMutedOrFolded(conversation)) state.INCREMENT_UNREAD_COUNT()
    if (!conversation) return
    const isInRow = isCounted(message, conversation.countedUpTo, held)
    // A recount takes over the row's count, but not its last message. An own one may be heard of late.
    if ((isInRow || isOwn) && (message.sendTimeMs ?? Infinity) <= (conversation.lastMessageTimeMs ?? 0))
      return
    state.patchConversation(conversationId, {
      ...lastMessageFields(message, Date.now()),
      ...(!isOwn && !isInRow && pendingMentionFields(conversation, message, useUserStore().userId)),
      unread: conversation.unread + Number(isUnread && !isInRow),
    })
  }

  async function handleNewMessage(entry: Entry) {
    const conversationId = idOf(entry.conversationId)
    if (conversationId === null || !isRecord(entry.message))
      return console.warn('[im] frame without a message')
    const isOwn = entry.syncMode === 'self_sync'
    const message = mapMessageRow(entry.message, { mode: 'live', selfSync: isOwn })
    if (isOwn) websocket.queue.remove(message.clientMsgId)
    if (!state.ADD_MESSAGE({ conversationId, message })) {
      if (!isOwn) return
      state.updateMessages(conversationId, ownCopyRule(message))
      return noteArrival(conversationId, message, { isOwn })
    }

    const known = state.findConversation(conversationId)
    // One written on another device, where the user has also read what came before it.
    if (isOwn && known?.unread !== 0) recountSoon()
    if (!known) {
      const isSameSession = noteSession()
      await ensureConversationExists({ conversationId })
      if (!isSameSession()) return
    }
    noteArrival(conversationId, message, { isOwn })
    bus.emit('im:newMessage', { conversationId, message })
  }

  async function handleOfflineMessages({ data }: ImFrame) {
    await Promise.all(toArray(data).map((entry) => handleNewMessage(toRecord(entry))))
  }

  /** Marks the running share cards of a conversation as over. */
  function endLocationShare(conversationId: Id) {
    state.updateMessages(conversationId, endShareCard)
  }

  function handleLocationShare(frame: ImFrame) {
    bus.emit('location_share', frame)
    const conversationId = idOf(frame.conversationId)
    if (conversationId === null) return
    if (frame.type === 'location_share_end' && frame.roomEmpty === true) endLocationShare(conversationId)

    const isOwn = frame.type === 'location_share_start_ack'
    if (!isOwn && frame.type !== 'location_share_start') return
    const message = buildShareCard(frame, isOwn ? 'me' : 'other', Date.now())
    if (message && state.ADD_MESSAGE({ conversationId, message }))
      noteArrival(conversationId, message, { isOwn })
  }

  return {
    ensureConversationExists,
    handleNewMessage,
    handleOfflineMessages,
    handleLocationShare,
    endLocationShare,
  }
}
