/*
 * Boils the photo uploader's tiles down to counts, an average percentage and the texts shown about
 * them. Tiles marked as remote are left out first, and `summarize` hands its result to the title
 * and the description, which only word it. `unsentReason` works on the tiles themselves and asks
 * whether each has an address, whatever its status.
 */
import { clamp, sumOf } from '@/domain/values'
import { tr } from '@/locales'
import type { UploadItem } from './items'

export type UploadSummary = ReturnType<typeof summarize>

const wholePercent = (value: number, most = 100) => clamp(Math.round(value), 1, most)

/**
 * A failed photo counts as 100, since nothing more of it is on its way. Tiles at processing,
 * uploading 40 and success average (5 + 40 + 100) / 3, shown as 48.
 */
const progressOf = ({ status, progress }: UploadItem) =>
  ({ processing: 5, waiting: 0, uploading: wholePercent(progress, 99), error: 100, success: 100 })[status]

/** The photos that are still on their way, counted by status. */
export function summarize(items: UploadItem[]) {
  const pending = items.filter((item) => !item.isRemote)
  const count = (status: UploadItem['status']) => pending.filter((item) => item.status === status).length
  // `total` also covers finished tiles that are not remote, so it can exceed the four counts
  // together. The `&&` yields 0 for no tiles instead of dividing by zero.
  return {
    total: pending.length,
    processing: count('processing'),
    waiting: count('waiting'),
    uploading: count('uploading'),
    error: count('error'),
    progress: pending.length && wholePercent(sumOf(pending, progressOf) / pending.length),
  }
}

export function uploadSummaryTitle({ processing, uploading, waiting, error }: UploadSummary): string {
  if (processing) return tr('正在处理 ') + processing + tr(' 张图片')
  if (uploading) return tr('正在上传 ') + uploading + tr(' 张图片')
  if (waiting) return tr('待上传 ') + waiting + tr(' 张图片')
  return tr('有 ') + error + tr(' 张图片上传失败')
}

export function uploadSummaryDescription({ processing, uploading, waiting, error, progress }: UploadSummary) {
  // A count of 0 makes its entry falsy, and the filter drops it.
  return [
    processing && tr('正在压缩或加水印，完成后会自动上传'),
    uploading && `${tr('当前平均进度 ')}${progress}%`,
    waiting && tr('剩余 ') + waiting + tr(' 张待上传'),
    error && error + tr(' 张待重试'),
  ]
    .filter(Boolean)
    .join(' · ')
}

/** Why a form must wait for its photos; empty once each is stored. */
export function unsentReason(items: UploadItem[]): string {
  const unsent = items.filter(({ url }) => !url)
  if (unsent.length === 0) return ''
  const hasFailed = unsent.some(({ status }) => status === 'error')
  return hasFailed ? tr('有照片上传失败，请重试或移除') : tr('照片还在上传，请稍后提交')
}

/** A tile's progress stops here until the address is back. */
export const LAST_SHOWN_PERCENT = 95

/**
 * Compared before rounding: 94.6 still reads "95%", and 0 reads "1%".
 */
export const progressText = (progress: number) =>
  progress >= LAST_SHOWN_PERCENT ? tr('上传中...') : `${wholePercent(progress)}%`
