import { computed, reactive, ref, shallowRef } from 'vue'
import { deleteFavorite, getFavoriteList, sendFavorite } from '@/api/im'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { useSecondTap } from '@/composables/useSecondTap'
import { filterFavorites, normalizeFavoriteItem, type FavoriteItem } from '@/domain/im/actions/favorites'
import { isSameId } from '@/domain/im/wire'
import { isRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showModal, showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { isUnanswered } from '@/utils/request'
import type { Chat } from '../../context'

/** The sheet of the user's saved messages, any of which one tap sends into this chat. */
export function useFavoriteList({ conversation: { chatId }, composer, scroll }: Chat) {
  const favoritePopupVisible = ref(false)
  const favoriteKeyword = ref('')
  const favoriteTypeFilter = ref('all')
  const favoriteList = shallowRef<FavoriteItem[]>([])
  const favoriteLoading = ref(false)
  const favoriteFailed = ref(false)
  const { busy: favoriteSubmitting, run } = useBusy()
  /** A double tap on the delete question would send the card beneath it, where the web view counts no taps. */
  const { mayTapAgain: isResting, noteTap } = useSecondTap()
  const latest = useLatest()
  /** As it was drawn when its answer was lost. It was sent if the list now names another time of its last use. */
  let unanswered: FavoriteItem | undefined

  async function loadFavoriteList() {
    const isCurrent = latest.take()
    favoriteLoading.value = true
    const list = await attempt(getFavoriteList({ limit: 100 }))
    if (!isCurrent()) return
    favoriteList.value = list.value?.rows.filter(isRecord).map(normalizeFavoriteItem) ?? []
    favoriteLoading.value = false
    favoriteFailed.value = !list.ok
    if (!list.ok) return tellFailure(list, tr('加载收藏失败'))
    const { favoriteId, lastUsedAt } = unanswered ?? {}
    const wasSent = favoriteList.value.some(
      (item) => item.favoriteId === favoriteId && item.lastUsedAt !== lastUsedAt,
    )
    unanswered = undefined
    if (!wasSent) return
    void useImStore().catchUp(chatId)
    noteSent()
  }

  async function openFavoritePopup() {
    if (!guard('message.favorite')) return
    composer.closeAccessoryPanels()
    favoritePopupVisible.value = true
    await loadFavoriteList()
  }

  function closeFavoritePopup() {
    favoritePopupVisible.value = false
    favoriteKeyword.value = ''
    favoriteTypeFilter.value = 'all'
  }

  function noteSent() {
    closeFavoritePopup()
    scroll.scrollToSentMessageAfterSend()
    showToast(tr('发送成功'))
  }

  const sendFavoriteItem = (item: FavoriteItem) =>
    run(async () => {
      const { favoriteId } = item
      if (!favoriteId || !chatId || !guard('message.favorite')) return
      const sent = await attempt(sendFavorite(favoriteId, chatId))
      if (!sent.ok) {
        tellFailure(sent, tr('发送失败'))
        if (!isUnanswered(sent.error)) return
        unanswered = item
        return loadFavoriteList()
      }
      void loadFavoriteList()
      // The socket brings it too, unless it is down; the store keeps whichever comes first.
      const entry = { conversationId: chatId, message: sent.value.data, syncMode: 'self_sync' }
      if (entry.message) void attempt(useImStore().handleNewMessage(entry))
      noteSent()
    })

  async function deleteFavoriteItem({ favoriteId }: FavoriteItem) {
    if (!favoriteId || !guard('message.favorite')) return
    const question = { title: tr('删除收藏'), content: tr('确定删除这条收藏吗？') }
    const isConfirmed = await showModal({ ...question, confirmColor: 'var(--color-danger)' })
    noteTap()
    if (!isConfirmed) return
    const deleted = await attempt(deleteFavorite(favoriteId))
    if (!deleted.ok) return tellFailure(deleted, tr('删除失败'))
    favoriteList.value = favoriteList.value.filter((item) => !isSameId(item.favoriteId, favoriteId))
    showToast(tr('已删除'))
  }

  return reactive({
    favoritePopupVisible,
    favoriteKeyword,
    favoriteTypeFilter,
    favoriteLoading,
    favoriteFailed,
    favoriteSubmitting,
    isResting,
    filteredFavoriteList: computed(() =>
      filterFavorites(favoriteList.value, favoriteTypeFilter.value, favoriteKeyword.value),
    ),
    loadFavoriteList,
    openFavoritePopup,
    closeFavoritePopup,
    sendFavoriteItem,
    deleteFavoriteItem,
  })
}
