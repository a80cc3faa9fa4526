/*
 * Keeps one tapped payload for each user in storage, or under a guest key while no user id is
 * known. Reading tries the current user's key and then the guest's; clearing removes both.
 */
import type { PushPayload } from '@/domain/push/payload'
import { isRecord, parseJson, toText } from '@/domain/values'
import { storage } from '@/platform/storage'
import { currentUserId } from '@/utils/permission'

const KEY = 'app_push_pending_payload_v1'
const MAX_AGE_MS = 6 * 60 * 60 * 1000

const keyOf = (userId = '') => `${KEY}_${userId || 'guest'}`
const keysInReach = () => [keyOf(currentUserId()), keyOf()]

export function savePendingPayload(payload: PushPayload) {
  const userId = currentUserId()
  storage.set(keyOf(userId), JSON.stringify({ payload, userId, ts: Date.now() }))
}

export const clearPendingPayloads = () => keysInReach().forEach(storage.remove)

/** The user's own, else the one that was tapped before anyone had signed in. */
export function readPendingPayload(): PushPayload | undefined {
  for (const key of keysInReach()) {
    const stored = storage.get(key)
    const record = isRecord(stored) ? stored : parseJson(toText(stored))
    if (!isRecord(record) || !isRecord(record.payload)) continue
    // A record without a time counts as written in 1970 and so is stale; one of exactly six hours
    // still passes.
    const isStale = Date.now() - Number(record.ts || 0) > MAX_AGE_MS
    if (!isStale) return record.payload
    storage.remove(key)
  }
}
