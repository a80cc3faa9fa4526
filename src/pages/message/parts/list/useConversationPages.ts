import { computed, ref, shallowRef } from 'vue'
import { getConversationList } from '@/api/im/conversations'
import { useAppEvent } from '@/composables/useAppEvent'
import { mapConversationRow, unreadFields, type ImConversation } from '@/domain/im/conversation'
import { isSameId } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { useLatest } from '@/utils/latest'

const PAGE_SIZE = 100

const keyOf = (chat: ImConversation) => String(chat.id)

/** Reads the server's pages into the store, one load at a time. */
export function useConversationPages() {
  const im = useImStore()
  const { isVisible } = usePage()
  const isOpen = useLatest().take()
  const keyword = ref('')
  const loading = ref(false)
  /** The store also holds conversations that no page has brought, such as those that a search left out. */
  const listed = shallowRef<ReadonlySet<string>>(new Set())
  const chats = computed(() => im.conversations.filter((chat) => listed.value.has(keyOf(chat))))
  /** The store's records as they were when the running load was asked for. */
  let before: ReadonlyMap<string, ImConversation> = new Map()
  let nextPage: { pageNum: number; keyword?: string } | undefined
  let running: Promise<unknown> = Promise.resolve()
  let waitingRefresh: Promise<void> | undefined
  let isRecountDue = false

  /**
   * The server may have built its row before a message that the store has since taken, or before the user
   * pinned, read or hid the conversation. Then the store is right, as it always is about what is read on screen.
   */
  function latestOf(given: ImConversation) {
    const [earlier, known] = [before.get(keyOf(given)), im.findConversation(given.id)]
    if (!known) return earlier ? [] : [given]
    const isOnScreen = isSameId(given.id, im.currentConversationId)
    const row = isOnScreen ? { ...given, ...unreadFields(known.unread) } : given
    if (known === earlier) return [row]
    const hasNewMessage = known.lastMessageTimeMs !== earlier?.lastMessageTimeMs
    const lead = (known.lastMessageTimeMs ?? 0) - (row.lastMessageTimeMs ?? 0)
    return [lead > 0 || (lead === 0 && !hasNewMessage) ? known : row]
  }

  function takePage(rows: ImConversation[], isFirst: boolean) {
    const all = [...(isFirst ? [] : chats.value), ...rows.flatMap(latestOf)]
    const byId = new Map(all.map((chat) => [keyOf(chat), chat]))
    // A chat open above the list needs its record, also when the page does not bring it.
    const unlisted = isVisible.value ? [] : im.conversations.filter((chat) => !byId.has(keyOf(chat)))
    listed.value = new Set(byId.keys())
    im.SET_CONVERSATIONS([...byId.values(), ...unlisted])
  }

  /** True when the page has arrived. A failure leaves the list and its place in the paging as they were. */
  async function loadConversations(query: NonNullable<typeof nextPage>) {
    loading.value = true
    before = new Map(im.conversations.map((chat) => [keyOf(chat), chat]))
    const reply = await attempt(getConversationList({ ...query, pageSize: PAGE_SIZE }))
    loading.value = false
    if (!isOpen()) return false
    if (!reply.ok) {
      showToast(tr('加载失败'))
      return false
    }
    const { rows } = reply.value
    nextPage = rows.length >= PAGE_SIZE ? { ...query, pageNum: query.pageNum + 1 } : undefined
    takePage(
      rows.flatMap((row) => mapConversationRow(row, Date.now()) ?? []),
      query.pageNum === 1,
    )
    return true
  }

  async function loadFirstPage() {
    waitingRefresh = undefined
    if (!isOpen()) return
    const sought = keyword.value.trim() || undefined
    const recounts = isRecountDue && !sought
    isRecountDue = false
    const hasArrived = await loadConversations({ pageNum: 1, keyword: sought })
    if (hasArrived && recounts) void im.refreshUnreadCount()
  }

  /** Starts again from page 1, after the running load; all who ask meanwhile share one request. */
  function reload(): Promise<void> {
    running = waitingRefresh ??= running.then(loadFirstPage)
    return waitingRefresh
  }

  /** Also has the unread total counted again, which asks for every page. */
  function refreshConversations(): Promise<void> {
    isRecountDue = true
    return reload()
  }

  function loadMore() {
    if (nextPage && !loading.value && !waitingRefresh) running = loadConversations(nextPage)
  }

  // The store has counted the message.
  useAppEvent('im:newMessage', ({ conversationId }) => {
    if (!chats.value.some(({ id }) => isSameId(id, conversationId))) void reload()
  })
  // The shell has the total counted.
  useAppEvent('im:reconnected', () => void reload())

  return { keyword, loading, chats, refreshConversations, loadMore }
}
