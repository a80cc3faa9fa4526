import { showModal, showToast } from '@/platform/feedback'
import { toDataUrl } from '@/platform/files/encoding'
import { httpRequest } from '@/platform/http'

/** A short message that leaves the screen usable; `Toast` is the one that blocks touches. @public */
export function toast(text: string) {
  showToast(text)
}

/** Fulfils on "确定" and rejects on anything else. @public */
export async function showConfirm(content: string): Promise<true> {
  const confirmed = await showModal({
    title: '提示',
    content,
    showCancel: true,
    cancelText: '取消',
    confirmText: '确定',
  })
  return confirmed || Promise.reject(confirmed)
}

/** Downloads a picture, without the session's headers, into a data address. @public */
export async function imgUrlToBase64(url: string): Promise<string> {
  const reply = await httpRequest({ url, responseType: 'arraybuffer' }).catch(() => null)
  if (!reply || reply.status >= 400 || !(reply.data instanceof ArrayBuffer))
    return Promise.reject('图片转换失败')
  return toDataUrl(new Blob([reply.data], { type: 'image/png' }))
}

let localIdCount = 0

/** Unique on this phone, and safe in file names and object keys. */
export function createLocalId(prefix: string): string {
  const random = Math.random().toString(36).slice(2, 8)
  return `${prefix}-${Date.now().toString(36)}${(localIdCount++).toString(36)}-${random}`
}
