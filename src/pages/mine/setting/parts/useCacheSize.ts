import { ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { formatCacheSize } from '@/domain/files/sizes'
import { onShow } from '@/platform/pages'
import { getFileCacheStats } from '@/utils/fileCache'
import { getImageCacheStats } from '@/utils/imageCache'

const UNCOUNTED = '0 KB'

/** Avatars are not counted, as in the cache manager. */
async function countCaches() {
  const [{ imageSize }, { videoSize, fileSize }] = await Promise.all([
    getImageCacheStats(),
    getFileCacheStats(),
  ])
  return formatCacheSize(imageSize + videoSize + fileSize)
}

export function useCacheSize() {
  const cacheSize = ref(UNCOUNTED)
  const latest = useLatest()
  onShow(() =>
    latest.run(
      countCaches().catch(() => UNCOUNTED),
      (text) => (cacheSize.value = text),
    ),
  )
  return { cacheSize }
}
