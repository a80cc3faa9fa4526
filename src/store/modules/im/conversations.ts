import { computed, ref, shallowRef } from 'vue'
import {
  conversationIdText,
  countedUpTo,
  hasSameCounts,
  isMutedOrFolded,
  unreadFields,
  withCountsOf,
  type CountedUpTo,
  type ImConversation,
  type ImConversationRow,
} from '@/domain/im/conversation'
import { isSameId } from '@/domain/im/wire'
import { sumOf, type Id, type MaybeId } from '@/domain/values'

type Fields = Partial<ImConversation>
type ConversationsById = ReadonlyMap<string, ImConversation>

/** A conversation holds its count under two names, `unread` and `unreadCount`; a change of one sets both. */
function withBothUnreadFields(fields: Fields): Fields {
  const unread = fields.unread ?? fields.unreadCount
  return unread === undefined ? fields : { ...fields, ...unreadFields(unread) }
}

/** The conversations that the app knows, and the unread total, which also covers those it does not. */
export function createConversations() {
  const conversations = shallowRef<readonly ImConversation[]>([])
  /** The one on screen: what arrives there is not unread. */
  const currentConversationId = ref<Id | null>(null)
  /** Without muted and folded conversations. */
  const unreadCount = ref(0)
  /**
   * Counts what the app itself has counted or read. A sum that was asked of the server before such a change lacks it,
   * and has to be asked for again.
   */
  let unreadMoves = 0
  /** What the total's last sum counted, by conversation. */
  let totalCountedUpTo = new Map<string, CountedUpTo>()

  function moveUnreadCount(count: number) {
    unreadMoves++
    unreadCount.value = count
  }

  const findConversation = (id: MaybeId) => conversations.value.find((known) => isSameId(known.id, id))

  /** Does nothing for a conversation that the store does not hold. */
  function patchConversation(id: Id, fields: Fields) {
    const target = findConversation(id)
    if (!target) return
    const patched = { ...target, ...withBothUnreadFields(fields) }
    if (!hasSameCounts(patched, target)) unreadMoves++
    conversations.value = conversations.value.map((known) => (known === target ? patched : known))
  }

  function SET_CONVERSATIONS(list: readonly ImConversation[]) {
    conversations.value = list
  }

  /** Puts it first, over what was known of it. */
  function UPSERT_CONVERSATION(conversation: ImConversation) {
    const known = findConversation(conversation.id)
    const others = conversations.value.filter((other) => other !== known)
    conversations.value = [{ ...known, ...conversation, ...withBothUnreadFields(conversation) }, ...others]
  }

  function SET_CURRENT_CONVERSATION(id: Id | null) {
    currentConversationId.value = id
  }

  function UPDATE_UNREAD_COUNT(count: number) {
    unreadCount.value = count
  }

  /** Those that a sum must leave alone: the one on screen, and those that have moved since they were as `before`. */
  function countedHere(before: readonly ImConversation[]): ConversationsById {
    const earlier = new Map(before.map((known) => [String(known.id), known]))
    const isKept = (known: ImConversation) =>
      isSameId(known.id, currentConversationId.value) ||
      !hasSameCounts(known, earlier.get(String(known.id)) ?? known)
    return new Map(conversations.value.filter(isKept).map((known) => [String(known.id), known]))
  }

  /**
   * For a total that is the sum of the server's rows: what is read later takes a conversation's own count off it, so
   * the two must agree. Those that are `kept` count as the store has them.
   */
  function takeSummedRows(rows: readonly ImConversationRow[], kept: ConversationsById) {
    const rowsById = new Map(rows.map((row) => [conversationIdText(row), row]))
    totalCountedUpTo = new Map(rows.map((row) => [conversationIdText(row), countedUpTo(row)]))
    for (const [id, known] of kept) totalCountedUpTo.set(id, known.countedUpTo)
    conversations.value = conversations.value.map((known) => {
      const row = kept.has(String(known.id)) ? undefined : rowsById.get(String(known.id))
      return row ? withCountsOf(row, known) : known
    })
  }

  function INCREMENT_UNREAD_COUNT() {
    moveUnreadCount(unreadCount.value + 1)
  }

  function CLEAR_CONVERSATION_UNREAD(id: Id) {
    const conversation = findConversation(id)
    if (!conversation?.unread) return
    if (!isMutedOrFolded(conversation)) moveUnreadCount(Math.max(unreadCount.value - conversation.unread, 0))
    patchConversation(id, { unread: 0 })
  }

  function CLEAR_ALL_CONVERSATIONS_UNREAD() {
    moveUnreadCount(0)
    conversations.value = conversations.value.map((one) =>
      one.unread ? { ...one, ...unreadFields(0) } : one,
    )
  }

  return {
    conversations,
    currentConversationId,
    unreadCount,
    totalUnreadCount: computed(() => unreadCount.value),
    countUnreadMoves: () => unreadMoves,
    conversationsUnreadCount: computed(() =>
      sumOf(conversations.value, (one) => (isMutedOrFolded(one) ? 0 : one.unread)),
    ),
    findConversation,
    patchConversation,
    SET_CONVERSATIONS,
    UPSERT_CONVERSATION,
    SET_CURRENT_CONVERSATION,
    UPDATE_UNREAD_COUNT,
    countedHere,
    takeSummedRows,
    getTotalCountedUpTo: (id: Id) => totalCountedUpTo.get(String(id)),
    INCREMENT_UNREAD_COUNT,
    CLEAR_CONVERSATION_UNREAD,
    CLEAR_ALL_CONVERSATIONS_UNREAD,
  }
}
