import { parseJson, toRecord } from '@/domain/values'
import { storage } from '@/platform/storage'

interface DraftCacheEntry {
  value: unknown
  /** Milliseconds since the epoch; null for an entry that never expires. */
  expiry: number | null
}

/** Keeps drafts and return routes on the phone, each with an optional lifetime. */
export const cache = {
  set(key: string, value: unknown, lifetimeSeconds?: number) {
    const expiry = lifetimeSeconds ? Date.now() + lifetimeSeconds * 1000 : null
    storage.set(key, JSON.stringify({ value, expiry } satisfies DraftCacheEntry))
  },

  get(key: string): unknown {
    const entry = toRecord(parseJson(storage.getText(key)))
    if (entry.expiry && Date.now() > Number(entry.expiry)) {
      storage.remove(key)
      return null
    }
    return entry.value ?? null
  },

  remove: (key: string) => storage.remove(key),

  /** Empties the app's whole storage, the session and the settings included. */
  clear: () => storage.clear(),
}
