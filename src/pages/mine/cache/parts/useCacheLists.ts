import { computed, shallowReactive, shallowRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import type { CacheItem } from '@/domain/files/cacheItems'
import { buildOverview, type CacheCategory } from '@/domain/files/cacheOverview'
import { listFileCacheItems } from '@/utils/fileCache'
import { listImageCacheItems } from '@/utils/imageCache'

/** One that cannot be read shows as empty. */
function useCacheList<Item extends CacheItem>(read: () => Promise<Item[]>) {
  const latest = useLatest()
  const list = shallowReactive({
    items: [] as Item[],
    loading: false,
    async refresh() {
      const isCurrent = latest.take()
      list.loading = true
      const items = await read().catch(() => [])
      if (isCurrent()) Object.assign(list, { items, loading: false })
    },
  })
  return list
}

/** What the two caches hold. Each is read once for its figures and its categories, however many files there are. */
export function useCacheLists() {
  const activeCategory = shallowRef<CacheCategory>('image')
  const images = useCacheList(() => listImageCacheItems('image'))
  const files = useCacheList(() => listFileCacheItems())
  const filesOf = (kind: CacheCategory) => files.items.filter(({ category }) => category === kind)
  const lists = computed(() => ({ image: images.items, video: filesOf('video'), file: filesOf('file') }))

  return {
    overview: computed(() => buildOverview(lists.value)),
    activeCategory,
    items: computed((): CacheItem[] => lists.value[activeCategory.value]),
    loading: computed(() => (activeCategory.value === 'image' ? images : files).loading),
    refresh: () => Promise.all([images.refresh(), files.refresh()]),
    switchCategory: (category: CacheCategory) => void (activeCategory.value = category),
  }
}
