import { watch } from 'vue'
import type { Id } from '@/domain/values'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store'
import { getTenantId, getToken } from '@/utils/auth'

const OWNER_KEY = 'app_cache_owner'

async function clearCaches() {
  const [images, files] = await Promise.all([import('@/utils/imageCache'), import('@/utils/fileCache')])
  await Promise.all([images.clearImageCache(), files.clearFileCache()])
}

async function handOver(userId: Id) {
  if (!userId || !getToken()) return
  const owner = `${getTenantId()}:${userId}`
  const lastOwner = storage.getText(OWNER_KEY)
  if (lastOwner && lastOwner !== owner) await clearCaches()
  // Last, so that a clearing which was cut short is made up for at the next launch.
  storage.set(OWNER_KEY, owner)
}

/** The caches hold licences and signatures of records that the phone's next user may have no right to see. */
export function clearCachesForEachNewUser() {
  const user = useUserStore()
  watch(
    () => user.userId,
    (userId) => handOver(userId).catch((error: unknown) => console.warn('[App] the caches stay', error)),
    { immediate: true },
  )
}
