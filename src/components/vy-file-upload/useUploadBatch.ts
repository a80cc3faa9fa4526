import { until } from '@vueuse/core'
import { ref, type Ref } from 'vue'
import { isWebAddress } from '@/domain/files/objectStore'
import { photoFolder, type UploadItem } from '@/domain/upload/items'
import { LAST_SHOWN_PERCENT } from '@/domain/upload/summary'
import { clamp } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { isAppRuntime } from '@/platform/runtime'
import { TransferError } from '@/platform/transfer'
import { multipartUpload, uploadLocalFile } from '@/utils/upload'
import { logFailure, logStage } from '@/utils/watermark/log'

interface BatchOptions {
  items: Ref<UploadItem[]>
  formType: () => string
  onUploaded: (item: UploadItem) => void
}

/** A tile has no room to talk of the network. */
const messageOf = (error: unknown) =>
  error instanceof Error && !(error instanceof TransferError) ? error.message : ''

/** Sends the waiting photos, one at a time. A failed one waits for the user. */
export function useUploadBatch({ items, formType, onUploaded }: BatchOptions) {
  const isBatchUploading = ref(false)
  const waitingItems = () => items.value.filter((item) => item.status === 'waiting')
  const isListed = (item: UploadItem) => items.value.includes(item)

  function deliver(item: UploadItem) {
    if (isListed(item)) onUploaded(item)
  }

  function fail(error: unknown, item: UploadItem) {
    logFailure('app-direct-item:error', error)
    item.status = 'error'
    item.errorMessage = messageOf(error) || tr('上传失败')
  }

  async function uploadItem(item: UploadItem) {
    Object.assign(item, { status: 'uploading', progress: 1 })
    if (!item.previewUrl || isWebAddress(item.previewUrl)) throw new Error(tr('本地图片路径无效'))
    const { url, key } = await uploadLocalFile({
      filePath: item.previewUrl,
      bizType: 'vy-file-upload',
      dir: photoFolder(formType()),
      fileName: item.fileName,
      // The next way to the store starts low again; the tile never goes back.
      onProgress: ({ percent }) => (item.progress = clamp(percent, item.progress, LAST_SHOWN_PERCENT)),
    })
    if (!url) throw new Error(tr('上传接口未返回图片地址'))
    Object.assign(item, { status: 'success', progress: 100, isRemote: true, url, key: key || item.key })
    logStage('app-direct-item:success', { key: item.key, url })
    deliver(item)
  }

  const send = (item: UploadItem) =>
    isAppRuntime
      ? uploadItem(item).catch((error: unknown) => fail(error, item))
      : multipartUpload({ files: [item], onSuccess: () => deliver(item), onError: fail })

  async function runBatch(batch: UploadItem[]) {
    for (const item of batch) {
      // A stalled upload whose tile is removed no longer holds up the others.
      if (isListed(item)) await Promise.race([send(item), until(() => isListed(item)).toBe(false)])
    }
    if (batch.every((item) => isListed(item) && item.status === 'error'))
      showToast(tr('图片上传失败'), { mask: true })
  }

  async function startBatchUpload() {
    if (isBatchUploading.value) return logStage('start-batch:skip-busy')
    isBatchUploading.value = true
    try {
      // Photos that become ready during one batch make the next.
      for (let batch = waitingItems(); batch.length > 0; batch = waitingItems()) await runBatch(batch)
    } catch (error) {
      logFailure('start-batch:error', error)
      showToast(messageOf(error) ? tr('图片上传失败: ') + messageOf(error) : tr('图片上传失败'), {
        mask: true,
      })
    } finally {
      isBatchUploading.value = false
    }
  }

  function retryUpload(failed: UploadItem[]) {
    for (const item of failed) Object.assign(item, { status: 'waiting', progress: 0, errorMessage: '' })
    return startBatchUpload()
  }

  return { isBatchUploading, startBatchUpload, retryUpload }
}
