import { computed, ref } from 'vue'
import { getQuickReplyCategories, getQuickReplyList } from '@/api/quickReplyApi'
import { useLatest } from '@/composables/useLatest'
import { useLookup } from '@/composables/useLookup'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { tellFailure } from '@/utils/attempt'
import { pause } from '@/utils/pause'

const TYPING_REST_MS = 300

/** The quick replies of a category and a keyword. A load that fails leaves what is listed. */
export function useKnowledgeBase() {
  const typing = useLatest()
  /** Null for all of them. */
  const kbActiveCategoryId = ref<Id | null>(null)
  const kbKeyword = ref('')
  const categories = useLookup(getQuickReplyCategories, { enabled: false })
  const entries = useLookup(
    () =>
      getQuickReplyList({
        categoryId: kbActiveCategoryId.value || undefined,
        title: kbKeyword.value || undefined,
      }),
    { enabled: false, onFailure: (failure) => tellFailure(failure, tr('加载失败')) },
  )

  function load() {
    typing.cancel()
    return entries.retry()
  }

  return {
    kbCategories: computed(() => categories.rows.filter(Boolean)),
    kbEntries: computed(() => entries.rows.filter(Boolean)),
    kbLoading: computed(() => entries.state === 'loading'),
    kbActiveCategoryId,
    kbKeyword,
    searchKb: load,
    startAfresh() {
      kbKeyword.value = ''
      kbActiveCategoryId.value = null
      return Promise.all([categories.retry(), load()])
    },
    selectKbCategory(id: Id | null) {
      kbActiveCategoryId.value = id
      return load()
    },
    async onKbSearchInput(keyword: string) {
      kbKeyword.value = keyword
      const isCurrent = typing.take()
      await pause(TYPING_REST_MS)
      if (isCurrent()) await load()
    },
  }
}
