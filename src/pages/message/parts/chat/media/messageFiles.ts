import { getDownloadUrl } from '@/domain/im/addresses'
import { getCacheFileName } from '@/domain/im/chat/media'
import type { ImMessage } from '@/domain/im/message'
import { toRecord, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { downloadToCache } from '@/utils/fileCache'

/** The path of a message's content in the file cache, which fetches it only once. */
export function cacheMessageFile(chatId: Id, message: ImMessage, fileName = getCacheFileName(message)) {
  const fileId = message.id || message.clientMsgId || `${message.type}_${Date.now()}`
  return downloadToCache(getDownloadUrl(message), chatId, fileId, fileName)
}

/** What a voice or a video plays from: its copy, else its address. Empty when it has no web address. */
export async function resolvePlaybackSource(chatId: Id, message: ImMessage): Promise<string> {
  if (message.localPath) return message.localPath
  const address = getDownloadUrl(message)
  return address && ((await attempt(cacheMessageFile(chatId, message))).value ?? address)
}

export const isExpired = (error: unknown) => toRecord(error).expired === true

/** A document's copy; nothing when the user has been told why there is none. */
export async function fetchDocument(chatId: Id, message: ImMessage): Promise<string | undefined> {
  if (!getDownloadUrl(message)) return void showToast(tr('文件地址无效'))
  const isSameSession = noteSession()
  const copy = await attempt(withLoading(tr('下载中...'), () => cacheMessageFile(chatId, message)))
  if (!copy.ok && isSameSession()) showToast(isExpired(copy.error) ? tr('文件已过期') : tr('下载失败'))
  return copy.value
}
