import { computed, shallowReactive, shallowRef } from 'vue'
import type { CacheItem } from '@/domain/files/cacheItems'
import { buildOverview, type CacheCategory } from '@/domain/files/cacheOverview'
import { getFileCacheStats, listFileCacheItems } from '@/utils/fileCache'
import { getImageCacheStats, listImageCacheItems } from '@/utils/imageCache'
import { useLatest } from '@/utils/latest'

const readList = (category: CacheCategory): Promise<CacheItem[]> =>
  category === 'image' ? listImageCacheItems(category) : listFileCacheItems(category)

async function readOverview() {
  const [images, files] = await Promise.all([getImageCacheStats(), getFileCacheStats()])
  return buildOverview({ ...images, ...files })
}

/** What the two caches hold, one category at a time. A cache that cannot be read shows as empty. */
export function useCacheLists() {
  const overview = shallowRef(buildOverview())
  const activeCategory = shallowRef<CacheCategory>('image')
  const categoryItems = shallowReactive<Partial<Record<CacheCategory, CacheItem[]>>>({})
  /** The latest load of each category that has one running. */
  const loads = shallowReactive(new Map<CacheCategory, Promise<CacheItem[]>>())
  const latestOverview = useLatest()

  const refreshOverview = () =>
    latestOverview.run(
      readOverview().catch(() => buildOverview()),
      (figures) => (overview.value = figures),
    )

  async function loadCategoryItems(category: CacheCategory) {
    const load = readList(category).catch(() => [])
    loads.set(category, load)
    const items = await load
    if (loads.get(category) !== load) return
    categoryItems[category] = items
    loads.delete(category)
  }

  function switchCategory(category: CacheCategory) {
    activeCategory.value = category
    if (!categoryItems[category]) void loadCategoryItems(category)
  }

  return {
    overview,
    activeCategory,
    items: computed(() => categoryItems[activeCategory.value] ?? []),
    loading: computed(() => loads.has(activeCategory.value)),
    refresh: () => Promise.all([refreshOverview(), loadCategoryItems(activeCategory.value)]),
    refreshOverview,
    switchCategory,
  }
}
