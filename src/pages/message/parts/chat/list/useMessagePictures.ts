import { onScopeDispose, shallowReactive } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { getMessageImageThumbnail } from '@/domain/files/imageThumbnail'
import { ensureImageCached, getCachedImagePathSync, removeCachedImage } from '@/utils/imageCache'

const AT_A_TIME = 3
const THUMBNAIL_PX = 400

/** Keeps the pictures of the list on the phone; until a copy is there, a bubble shows the thumbnail. */
export function useMessagePictures() {
  const cachedImageMap = shallowReactive(new Map<string, string>())
  const waiting: string[] = []
  const failed = new Set<string>()
  let running = 0
  onScopeDispose(() => (waiting.length = 0))

  /** In the order they are drawn, which begins with the newest screenful. */
  async function work() {
    running++
    for (let address = waiting.shift(); address; address = waiting.shift()) {
      const path = await ensureImageCached(address)
      if (path !== address) cachedImageMap.set(address, path)
    }
    running--
  }

  /** For each picture that enters the list. */
  function syncMessageImageCache(address: string) {
    if (!address || cachedImageMap.has(address) || waiting.includes(address)) return
    const path = getCachedImagePathSync(address)
    if (path) return void cachedImageMap.set(address, path)
    waiting.push(address)
    if (running < AT_A_TIME) void work()
  }

  /** Fetches the picture afresh, but only once for each connection: it may be broken at its source. */
  function handleMessageImageError(address: string) {
    removeCachedImage(address)
    cachedImageMap.delete(address)
    if (failed.has(address)) return
    failed.add(address)
    syncMessageImageCache(address)
  }
  useAppEvent('websocket:connected', () => failed.forEach(syncMessageImageCache))

  const getMessageThumbnail = (address: string) =>
    cachedImageMap.get(address) ?? getMessageImageThumbnail(address, THUMBNAIL_PX, THUMBNAIL_PX)

  return { syncMessageImageCache, handleMessageImageError, getMessageThumbnail }
}
