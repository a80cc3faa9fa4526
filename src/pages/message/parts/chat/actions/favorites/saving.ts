import { addFavoriteFromMessage, batchAddFavorites } from '@/api/im'
import { getBatchFavoriteReport, getFavoriteMessageId } from '@/domain/im/actions/favorites'
import { canFavoriteMessage } from '@/domain/im/actions/rules'
import type { ImMessage } from '@/domain/im/message'
import { numberOf } from '@/domain/im/wire'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { can, guard } from '@/utils/permission'

export async function favoriteMessage(message: ImMessage) {
  if (!guard('message.favorite')) return
  if (!canFavoriteMessage(message, can)) return showToast(tr('该消息暂不支持收藏'))
  const id = getFavoriteMessageId(message)
  if (id === null) return showToast(tr('消息不存在'))
  const saved = await attempt(addFavoriteFromMessage(id))
  if (!saved.ok) return tellFailure(saved, tr('收藏失败'))
  showToast(saved.value.data?.duplicated ? tr('已在收藏夹') : tr('已加入收藏'))
}

function refuse(reason: string) {
  showToast(reason)
  return false
}

/** Saves those of the messages that can be saved. True when the server took them. */
export async function favoriteMessages(messages: readonly ImMessage[]): Promise<boolean> {
  if (!guard('message.favorite')) return false
  const savable = messages.filter((message) => canFavoriteMessage(message, can))
  if (savable.length === 0) return refuse(tr('所选消息暂不支持收藏'))
  const ids = savable.flatMap((message) => getFavoriteMessageId(message) ?? [])
  if (ids.length === 0) return refuse(tr('请先选择消息'))

  const saved = await attempt(batchAddFavorites(ids))
  if (!saved.ok) {
    tellFailure(saved, tr('收藏失败'))
    return false
  }
  const { data } = saved.value
  showToast(
    getBatchFavoriteReport({
      saved: numberOf(data?.successCount),
      duplicated: numberOf(data?.duplicatedCount),
      unsupported: messages.length - savable.length,
    }),
  )
  return true
}
