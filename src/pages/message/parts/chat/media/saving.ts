import { canSaveMediaToAlbum, getDownloadUrl } from '@/domain/im/addresses'
import { getAlbumFileName } from '@/domain/im/chat/media'
import type { ImMessage } from '@/domain/im/message'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { isCancelled, saveImageToAlbum, saveVideoToAlbum } from '@/platform/media'
import { getTopPage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { saveToPublicDir } from '@/utils/fileCache'
import { ensureImageCached } from '@/utils/imageCache'
import { cacheMessageFile, fetchDocument, isExpired } from './messageFiles'

function describeSaveFailure(error: unknown, isVideo: boolean) {
  if (isExpired(error)) return isVideo ? tr('视频已过期') : tr('图片已过期')
  return isVideo ? tr('保存视频失败') : tr('保存图片失败')
}

export async function saveMediaToAlbum(chatId: Id, message: ImMessage) {
  if (!canSaveMediaToAlbum(message)) return showToast(tr('资源地址无效'))
  const isVideo = message.type === 'video'
  const save = async () =>
    isVideo
      ? saveVideoToAlbum(await cacheMessageFile(chatId, message, getAlbumFileName(message)))
      : saveImageToAlbum(await ensureImageCached(getDownloadUrl(message), { category: 'image' }))

  const saved = await attempt(withLoading(tr('保存中...'), save))
  if (saved.ok) showToast(tr('已保存到相册'), { icon: 'success' })
  else if (!isCancelled(saved.error)) showToast(describeSaveFailure(saved.error, isVideo))
}

/** Hands a document to the system's viewer, from which the user keeps or shares it. */
export async function saveFileToLocal(chatId: Id, message: ImMessage) {
  const page = getTopPage()
  const path = await fetchDocument(chatId, message)
  if (!path || page !== getTopPage()) return
  await saveToPublicDir(
    path,
    message.fileName ?? '',
    () => showToast(tr('已保存到手机'), { icon: 'success' }),
    () => showToast(tr('保存失败')),
  )
}
