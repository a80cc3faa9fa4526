import { shallowReactive, watch } from 'vue'
import { translateMessage } from '@/api/im'
import { canTranslateMessage, getCopyableMessageText } from '@/domain/im/actions/rules'
import {
  createMessageTranslationRecord,
  getMessageTranslationCacheKey,
  isSameMessageTranslationSource,
  toTranslateTargetLang,
  type MessageTranslationRecord,
} from '@/domain/im/actions/translation'
import { hasServerId, type ImMessage } from '@/domain/im/message'
import { textOf } from '@/domain/im/wire'
import { getLocale, tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useUserStore } from '@/store/modules/user'
import { attempt, tellFailure } from '@/utils/attempt'
import { loadMessageTranslationCache, saveMessageTranslationCache } from '@/utils/messageTranslationCache'
import { can, guard } from '@/utils/permission'

// One copy for all chat pages: the cache is saved whole, and two copies would undo each other's records.
// A row reads only its own key, so a translation redraws no other row.
const messageTranslationMap = shallowReactive(new Map<string, MessageTranslationRecord>())
const loadingKeys = shallowReactive(new Set<string>())

const getMessageTranslationUserId = () => String(useUserStore().userId || 1)
const getCurrentTranslateTargetLang = () => toTranslateTargetLang(getLocale())
const cacheKeyOf = ({ id }: ImMessage) => getMessageTranslationCacheKey(id, getCurrentTranslateTargetLang())

function restoreMessageTranslationCache(userId: string) {
  messageTranslationMap.clear()
  for (const entry of Object.entries(loadMessageTranslationCache(userId))) messageTranslationMap.set(...entry)
}

function keep(key: string, source: object) {
  messageTranslationMap.set(key, createMessageTranslationRecord(source, Date.now()))
  saveMessageTranslationCache(getMessageTranslationUserId(), Object.fromEntries(messageTranslationMap))
}

function getMessageTranslationRecord(message: ImMessage) {
  const record = messageTranslationMap.get(cacheKeyOf(message))
  return isSameMessageTranslationSource(record, getCopyableMessageText(message)) ? record : undefined
}

/** Empty while none is to be shown. */
function getVisibleTranslation(message: ImMessage): string {
  const record = getMessageTranslationRecord(message)
  return record?.visible ? textOf(record.translatedText) : ''
}

function getMessageTranslationMenuText(message: ImMessage) {
  if (loadingKeys.has(cacheKeyOf(message))) return tr('翻译中')
  return getVisibleTranslation(message) ? tr('取消翻译') : tr('翻译')
}

async function fetchTranslation(message: ImMessage, key: string) {
  const targetLang = getCurrentTranslateTargetLang()
  loadingKeys.add(key)
  const reply = await attempt(translateMessage(message.id, targetLang))
  loadingKeys.delete(key)
  if (!reply.ok) return tellFailure(reply, tr('翻译失败'))
  keep(key, { ...reply.value.data, sourceText: getCopyableMessageText(message), targetLang, visible: true })
}

/** Only the first showing asks the server. */
async function toggleMessageTranslation(message: ImMessage) {
  if (!guard('message.translate')) return
  if (!getCopyableMessageText(message)) return showToast(tr('消息内容为空'))
  if (!canTranslateMessage(message, can)) return showToast(tr('该消息暂不支持翻译'))
  const key = cacheKeyOf(message)
  const record = getMessageTranslationRecord(message)
  if (record?.visible || record?.translatedText) return keep(key, { ...record, visible: !record.visible })
  if (!hasServerId(message)) return showToast(tr('消息发送中，请稍后再试'))
  if (!loadingKeys.has(key)) await fetchTranslation(message, key)
}

/** Messages in the language of the app, kept on the phone for each user. */
export function useTranslation() {
  watch(getMessageTranslationUserId, restoreMessageTranslationCache, { immediate: true })
  return { getVisibleTranslation, getMessageTranslationMenuText, toggleMessageTranslation }
}
