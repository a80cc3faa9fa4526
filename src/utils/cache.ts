import { parseJson, toRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isAppVisible } from '@/platform/system'

interface DraftCacheEntry {
  value: unknown
  /** Milliseconds since the epoch; null for an entry that never expires. */
  expiry: number | null
}

let isWarned = false

/** A full phone is mentioned once, and not behind the back of a user who has left the app. */
export function warnOfLoss() {
  if (isWarned || !isAppVisible()) return
  isWarned = true
  showToast(tr('手机存储空间不足，未提交的内容可能无法保留'), { mask: true, duration: 3000 })
}

/** Keeps drafts and return routes on the phone, each with an optional lifetime. */
export const cache = {
  set(key: string, value: unknown, lifetimeSeconds?: number) {
    const expiry = lifetimeSeconds ? Date.now() + lifetimeSeconds * 1000 : null
    const entry: DraftCacheEntry = { value, expiry }
    // Only unsent input has a lifetime.
    storage.set(key, JSON.stringify(entry), lifetimeSeconds ? warnOfLoss : undefined)
  },

  get(key: string): unknown {
    const entry = toRecord(parseJson(storage.getText(key)))
    if (entry.expiry && Date.now() > Number(entry.expiry)) {
      storage.remove(key)
      return null
    }
    return entry.value ?? null
  },

  /** Its lifetime begins anew, even where that has just run out. What was removed stays away. */
  prolong(key: string, lifetimeSeconds: number) {
    const { value } = toRecord(parseJson(storage.getText(key)))
    if (value !== undefined) cache.set(key, value, lifetimeSeconds)
  },

  remove: (key: string) => storage.remove(key),

  /** For the drafts that nobody has come back to. */
  removeExpired: () => storage.keys().forEach((key) => cache.get(key)),

  /** Empties the app's whole storage, the session and the settings included. */
  clear: () => storage.clear(),
}
