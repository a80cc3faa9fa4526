import { computed, shallowRef } from 'vue'
import { useLookup } from '@/composables/useLookup'
import type { CacheItem } from '@/domain/files/cacheItems'
import { buildOverview, type CacheCategory } from '@/domain/files/cacheOverview'
import { listFileCacheItems } from '@/utils/fileCache'
import { listImageCacheItems } from '@/utils/imageCache'

/** What the two caches hold. Each is read once for its figures and its categories, however many files there are. */
export function useCacheLists() {
  const activeCategory = shallowRef<CacheCategory>('image')
  const images = useLookup(async () => ({ rows: await listImageCacheItems('image') }), { enabled: false })
  const files = useLookup(async () => ({ rows: await listFileCacheItems() }), { enabled: false })
  const filesOf = (kind: CacheCategory) => files.rows.filter(({ category }) => category === kind)
  const lists = computed(() => ({ image: images.rows, video: filesOf('video'), file: filesOf('file') }))

  return {
    overview: computed(() => buildOverview(lists.value)),
    activeCategory,
    items: computed((): CacheItem[] => lists.value[activeCategory.value]),
    loading: computed(() => (activeCategory.value === 'image' ? images : files).state === 'loading'),
    refresh: () => Promise.all([images.retry(), files.retry()]),
    switchCategory: (category: CacheCategory) => void (activeCategory.value = category),
  }
}
