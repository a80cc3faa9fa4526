import { computed, reactive, ref } from 'vue'
import { deleteFavorite, getFavoriteList, sendFavorite } from '@/api/im'
import { useBusy } from '@/composables/useBusy'
import { useLookup } from '@/composables/useLookup'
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
  const favorites = useLookup(fetchFavorites, {
    enabled: false,
    onFailure: (failure) => tellFailure(failure, tr('加载收藏失败')),
  })
  const { busy: favoriteSubmitting, run } = useBusy()
  /** As it was drawn when its answer was lost. It was sent if the list now names another time of its last use. */
  let unanswered: FavoriteItem | undefined

  async function fetchFavorites() {
    const { rows } = await getFavoriteList({ limit: 100 })
    return { rows: rows.filter(isRecord).map(normalizeFavoriteItem) }
  }

  async function loadFavoriteList() {
    await favorites.retry()
    if (favorites.state !== 'ready') return
    const { favoriteId, lastUsedAt } = unanswered ?? {}
    const wasSent = favorites.rows.some(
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
        if (isUnanswered(sent.error)) unanswered = item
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
    if (!isConfirmed) return
    const deleted = await attempt(deleteFavorite(favoriteId))
    if (!deleted.ok) {
      tellFailure(deleted, tr('删除失败'))
      return isUnanswered(deleted.error) ? undefined : loadFavoriteList()
    }
    favorites.rows = favorites.rows.filter((item) => !isSameId(item.favoriteId, favoriteId))
    showToast(tr('已删除'))
  }

  return reactive({
    favoritePopupVisible,
    favoriteKeyword,
    favoriteTypeFilter,
    favoriteLoading: computed(() => favorites.state === 'loading'),
    favoriteFailed: computed(() => favorites.state === 'failed'),
    favoriteSubmitting,
    filteredFavoriteList: computed(() =>
      filterFavorites(favorites.rows, favoriteTypeFilter.value, favoriteKeyword.value),
    ),
    loadFavoriteList,
    openFavoritePopup,
    closeFavoritePopup,
    sendFavoriteItem,
    deleteFavoriteItem,
  })
}
