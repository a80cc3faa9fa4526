import { computed, ref, watch } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { stripSupportAgentLabel } from '@/domain/im/conversation'
import { filterChats, isFoldedGroup, type ChatFilterKey } from '@/domain/im/list/filters'
import { settingsFields } from '@/domain/im/list/settings'
import { sortConversationList } from '@/domain/im/list/sorting'
import { onShow, preloadPage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { useConversationPages } from './useConversationPages'
import { useReloads } from './useReloads'
import { useSortRuleOrder } from './sort/useSortRuleOrder'

/** The store's conversations as the list shows them: loaded, sorted, filtered and with the folded groups apart. */
export function useConversationList() {
  const im = useImStore()
  const { list, ...pages } = useConversationPages()
  const sortRuleOrder = useSortRuleOrder()
  const activeChatFilter = ref<ChatFilterKey>('all')
  const shown = computed(() =>
    sortConversationList(
      filterChats(pages.chats.value, activeChatFilter.value),
      sortRuleOrder.value,
      Date.now(),
    ),
  )

  const filteredChats = computed(() => shown.value.filter((chat) => !isFoldedGroup(chat)))

  useReloads(pages.refreshConversations)
  // While the list is on screen, every conversation counts its new messages.
  onShow(() => im.SET_CURRENT_CONVERSATION(null))
  watch(
    () => im.conversations,
    () => preloadPage('/pages/message/chat'),
    { once: true, flush: 'post' },
  )

  useAppEvent('im:conversation-list-refresh', () => void pages.refreshConversations())
  useAppEvent('im:conversation-name-updated', ({ conversationId, name }) =>
    im.patchConversation(conversationId, { name: stripSupportAgentLabel(name) }),
  )
  useAppEvent('im:conversation-settings-updated', ({ conversationId, ...settings }) => {
    if (!im.findConversation(conversationId)) return
    im.patchConversation(conversationId, settingsFields(settings))
    void im.refreshUnreadCount()
  })

  return {
    ...pages,
    sortRuleOrder,
    activeChatFilter,
    filteredChats,
    /** With the rows on screen: where they are too few to fill it, the next page is read. */
    shownList: computed(() => ({ ...list, rows: filteredChats.value, reload: pages.refreshConversations })),
    filteredFoldedGroupChats: computed(() => shown.value.filter(isFoldedGroup)),
  }
}
