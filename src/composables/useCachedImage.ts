import { computed, ref, watch } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { isWebAddress } from '@/domain/files/objectStore'
import { useFileUrl } from '@/platform/files/useFileUrl'
import { ensureImageCached, getCachedImagePathSync, removeCachedImage } from '@/utils/imageCache'

export const objectFits = {
  aspectFill: 'cover',
  aspectFit: 'contain',
  scaleToFill: 'fill',
  widthFix: 'contain',
} as const

export type ImageMode = keyof typeof objectFits

interface CachedImageOptions {
  /** The cache's category; nothing leaves the cache out. */
  category: () => string | undefined
  /** A local file could not be opened, so the element will report no error of its own. */
  onMissing: () => void
}

/** The `src` for an address: its copy on the phone as soon as there is one. */
export function useCachedImage(address: () => string, { category, onMissing }: CachedImageOptions) {
  const copy = ref('')
  /** The address is on screen already, and stays there while a fresh copy is being opened. */
  const standIn = ref('')
  const shown = computed(() => copy.value || address())
  const latest = useLatest()

  async function follow(url: string) {
    const isCurrent = latest.take()
    const isCached = isWebAddress(url) && category()
    copy.value = isCached ? getCachedImagePathSync(url) : ''
    standIn.value = isCached && !copy.value ? url : ''
    if (!isCached) return
    const path = await ensureImageCached(url, category())
    if (isCurrent() && path !== url) copy.value = path
  }
  watch(address, follow, { immediate: true })

  /** Goes back to the address after its copy failed to show; false when no copy was shown. */
  function dropCopy(): boolean {
    if (!copy.value) return false
    removeCachedImage(address())
    copy.value = ''
    return true
  }

  const fileUrl = useFileUrl(() => shown.value, onMissing)
  return { src: computed(() => fileUrl.value || standIn.value), dropCopy }
}
