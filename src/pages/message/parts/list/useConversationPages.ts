import { computed, ref, watch } from 'vue'
import { getConversationList } from '@/api/im/conversations'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePagedList } from '@/composables/usePagedList'
import { mapConversationRow, unreadFields, type ImConversation } from '@/domain/im/conversation'
import { isSameId } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'

const keyOf = (chat: ImConversation) => String(chat.id)

interface ConversationPage {
  rows: ImConversation[]
  total: number
  /** The store's records as they were when the page was asked for. */
  before: ReadonlyMap<string, ImConversation>
}

/** Reads the server's pages into the store. */
export function useConversationPages() {
  const im = useImStore()
  const { isVisible } = usePage()
  const keyword = ref('')
  /** The keyword last submitted. */
  let sought = ''
  /** The unread total is to be counted again once the pages are there. */
  let isRecountDue = false

  const list = usePagedList<ConversationPage>({
    pageSize: 100,
    immediate: false,
    keyOf,
    async fetch({ pageNum, pageSize }) {
      const before = new Map(im.conversations.map((chat) => [keyOf(chat), chat]))
      const { rows } = await getConversationList({ pageNum, pageSize, keyword: sought || undefined })
      return {
        before,
        rows: rows.flatMap((row) => mapConversationRow(row, Date.now()) ?? []),
        // The server may not tell its total. Only a page that is not full is the last.
        total: rows.length < pageSize ? 0 : Infinity,
      }
    },
    onPages: takePages,
  })
  /** The store also holds conversations that no page has brought, such as those that a search left out. */
  const listed = computed(() => new Set(list.rows.map(keyOf)))
  const chats = computed(() => im.conversations.filter((chat) => listed.value.has(keyOf(chat))))

  /**
   * The server may have built its row before a message that the store has since taken, or before the user
   * pinned, read or hid the conversation. Then the store is right about what has changed since, as it always is
   * about what is read on screen.
   */
  function latestOf(given: ImConversation, before: ConversationPage['before']) {
    const [earlier, known] = [before.get(keyOf(given)), im.findConversation(given.id)]
    if (!known) return earlier ? [] : [given]
    const isOnScreen = isSameId(given.id, im.currentConversationId)
    const row = isOnScreen ? { ...given, ...unreadFields(known.unread) } : given
    if (known === earlier) return [row]
    const hasNewMessage = known.lastMessageTimeMs !== earlier?.lastMessageTimeMs
    const lead = (known.lastMessageTimeMs ?? 0) - (row.lastMessageTimeMs ?? 0)
    if (lead < 0 || (lead === 0 && hasNewMessage)) return [row]
    const changed = Object.entries(known).filter(
      ([field, value]) => value !== Reflect.get(earlier ?? {}, field),
    )
    return [{ ...row, ...Object.fromEntries(changed) }]
  }

  function takePages(pages: ConversationPage[]): void {
    const read = pages.flatMap(({ rows, before }) => rows.flatMap((row) => latestOf(row, before)))
    const shown = new Map([...chats.value, ...read].map((chat) => [keyOf(chat), chat]))
    // A chat open above the list needs its record, also when no page has brought it.
    const unlisted = isVisible.value ? [] : im.conversations.filter((chat) => !shown.has(keyOf(chat)))
    im.SET_CONVERSATIONS([...shown.values(), ...unlisted])
    if (!isRecountDue || sought) return
    isRecountDue = false
    void im.refreshUnreadCount()
  }

  /** Also has the unread total counted again, which asks for every page. */
  function refreshConversations() {
    if (!keyword.value) sought = ''
    isRecountDue = true
    return list.refreshSoon()
  }

  /** Until then, what is being typed changes nothing. */
  function search() {
    sought = keyword.value.trim()
    return refreshConversations()
  }

  watch(
    () => list.failed,
    (hasFailed) => hasFailed && showToast(tr('加载失败')),
  )
  // The store has counted the message and read its conversation, so the pages read so far can stay.
  useAppEvent('im:newMessage', ({ conversationId }) => {
    if (chats.value.some(({ id }) => isSameId(id, conversationId))) return
    const fetched = im.findConversation(conversationId)
    if (fetched && list.pageNum > 0 && !sought) list.addFirst(fetched)
    else void list.refreshSoon()
  })
  // The shell has the total counted.
  useAppEvent('im:reconnected', () => void list.refreshSoon())

  return { keyword, list, chats, search, refreshConversations }
}
