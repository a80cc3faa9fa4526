import { ref, shallowRef } from 'vue'
import { getQuickReplyCategories, getQuickReplyList } from '@/api/quickReplyApi'
import { useLatest } from '@/composables/useLatest'
import type { QuickReply, QuickReplyCategory } from '@/domain/im/chat/quickReply'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { attempt, tellFailure } from '@/utils/attempt'
import { pause } from '@/utils/pause'

const TYPING_REST_MS = 300

/** The quick replies of a category and a keyword. A load that fails leaves what is listed. */
export function useKnowledgeBase() {
  const [categoriesLoad, entriesLoad] = [useLatest(), useLatest()]
  const kbCategories = shallowRef<QuickReplyCategory[]>([])
  const kbEntries = shallowRef<QuickReply[]>([])
  /** Null for all of them. */
  const kbActiveCategoryId = ref<Id | null>(null)
  const kbKeyword = ref('')
  const kbLoading = ref(false)

  const loadKbCategories = () =>
    categoriesLoad.run(getQuickReplyCategories(), ({ rows }) => (kbCategories.value = rows.filter(Boolean)))

  async function loadKbEntries() {
    const isCurrent = entriesLoad.take()
    kbLoading.value = true
    const query = { categoryId: kbActiveCategoryId.value || undefined, title: kbKeyword.value || undefined }
    const reply = await attempt(getQuickReplyList(query))
    if (!isCurrent()) return
    if (reply.ok) kbEntries.value = reply.value.rows.filter(Boolean)
    else tellFailure(reply, tr('加载失败'))
    kbLoading.value = false
  }

  return {
    kbCategories,
    kbEntries,
    kbActiveCategoryId,
    kbKeyword,
    kbLoading,
    searchKb: loadKbEntries,
    startAfresh() {
      kbKeyword.value = ''
      kbActiveCategoryId.value = null
      return Promise.all([loadKbCategories(), loadKbEntries()])
    },
    selectKbCategory(id: Id | null) {
      kbActiveCategoryId.value = id
      return loadKbEntries()
    },
    async onKbSearchInput(keyword: string) {
      kbKeyword.value = keyword
      const isCurrent = entriesLoad.take()
      await pause(TYPING_REST_MS)
      if (isCurrent()) await loadKbEntries()
    },
  }
}
