import { computed, reactive, ref, watch } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { useDelay } from '@/composables/useDelay'
import { isSameId } from '@/domain/im/wire'
import { toRecord, type Id } from '@/domain/values'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { errorText, isTemporary } from '@/utils/request'
import { afterPaint } from './afterPaint'
import type { Conversation } from './useConversation'

const PAGE_SIZE = 100
const LONGEST_BLANK_MS = 650

/** The server's own words, which the refusal of a read holds in its data. */
const reasonOf = (error: unknown) => errorText(toRecord(error).data, errorText(error))

/** The store's messages of this conversation, and the loading of their pages. */
export function useHistory({ chatId: conversationId }: Conversation) {
  const im = useImStore()
  const hasMoreMessages = ref(false)
  /** The history has more than one page. Stays true after the last has been loaded. */
  const isPaged = ref(false)
  const loadingMore = ref(false)
  /** The newest page has come, or failed. */
  const isSettled = ref(!conversationId)
  const hasFailed = ref(false)
  /** The server's reason for a no that stands, as for somebody who was removed from the chat. */
  const refusal = ref('')
  const isSlow = ref(false)
  useDelay()(LONGEST_BLANK_MS, () => (isSlow.value = true))

  // The newest page will replace what the store holds, so that is drawn only when the page is slow to come.
  const messages = computed(() => {
    const held = im.getConversationMessages(conversationId)
    if (isSettled.value) return held
    return isSlow.value ? held.slice(-PAGE_SIZE) : []
  })

  /** The newest messages are on the screen, or are slow to come. What is not needed to read them waits for this. */
  const hasOpened = ref(false)
  watch(
    () => isSettled.value || isSlow.value,
    (isDrawn, _, onCleanup) => isDrawn && onCleanup(afterPaint(() => (hasOpened.value = true))),
    { immediate: true },
  )

  async function loadNewestPage() {
    isSettled.value = hasFailed.value = false
    const page = await attempt(im.loadConversationMessages({ conversationId, pageSize: PAGE_SIZE }))
    isPaged.value = hasMoreMessages.value = page.value?.hasMore ?? false
    hasFailed.value = !page.ok
    refusal.value = page.ok || isTemporary(page.error) ? '' : reasonOf(page.error)
    isSettled.value = true
  }

  async function loadOlderPage() {
    const oldest = messages.value[0]
    if (!oldest || !hasMoreMessages.value) return false
    loadingMore.value = true
    const query = { conversationId, lastMessageId: oldest.id, pageSize: PAGE_SIZE, prepend: true }
    const page = await attempt(im.loadConversationMessages(query))
    if (page.ok) hasMoreMessages.value = page.value.hasMore
    loadingMore.value = false
    return messages.value[0]?.key !== oldest.key
  }

  let newestPage: Promise<void> | undefined
  const loadMessages = () => (newestPage = loadNewestPage())

  let olderPage: Promise<boolean> | undefined

  /** Whether older messages came. Whoever asks during a load shares it. */
  const loadMoreMessages = () => (olderPage ??= loadOlderPage().finally(() => (olderPage = undefined)))

  useAppEvent('websocket:connected', () => hasFailed.value && void loadMessages())
  // Nobody is sent what was written before they were added to the group, or added to it again.
  useAppEvent('im:newMessage', ({ conversationId: groupId, message }) => {
    if (!isSameId(groupId, conversationId) || message.systemEventType !== 'group_member_invited') return
    void (hasFailed.value ? loadMessages() : im.catchUp(conversationId))
  })

  return reactive({
    messages,
    isSettled,
    hasOpened,
    /** The newest page is in the list. */
    isLoaded: computed(() => isSettled.value && !hasFailed.value && !!conversationId),
    hasFailed,
    refusal,
    hasMoreMessages,
    isPaged,
    loadingMore,
    isWaiting: computed(() => isSlow.value && !isSettled.value && messages.value.length === 0),
    loadMessages,
    whenLoaded: () => newestPage,
    loadMoreMessages,
    /** Takes a message's key or the server's id. */
    isRecalled: (name?: Id) =>
      !!name &&
      messages.value.some(({ key, id, isRecalled }) => isRecalled && (key === name || isSameId(id, name))),
  })
}

export type History = ReturnType<typeof useHistory>
