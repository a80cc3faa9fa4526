import type { MessageTranslationRecord } from '@/domain/im/actions/translation'
import { parseExtraData } from '@/domain/im/extraData'
import { storage } from '@/platform/storage'

/** By message and target language. Entries are never removed. */
type TranslationCache = Record<string, MessageTranslationRecord>

const storageKey = (userId: string) => `im_message_translate_cache_b_${userId || 'guest'}`

/** Empty when what is stored cannot be read. */
export const loadMessageTranslationCache = (userId: string) =>
  (parseExtraData(storage.get(storageKey(userId))) ?? {}) as TranslationCache

export function saveMessageTranslationCache(userId: string, cache: TranslationCache) {
  storage.set(storageKey(userId), JSON.stringify(cache))
}
