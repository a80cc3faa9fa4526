import { showToast } from '@/platform/feedback'
import { DOCUMENTS, toDevicePath, uniqueName } from '@/platform/files'
import { findNativePlayer, type NativePlayer } from '@/platform/nativePlayer'

/** Logs and toasts the text, which is not translated. Returns false for the caller to pass on. */
function warn(text: string) {
  console.warn(`[VideoPreview] ${text}`)
  showToast(text.slice(0, 14), { duration: 1800 })
  return false
}

/** Calls the native player. Gives undefined when the plug-in or its method is missing, or the call fails. */
async function ask(call: (player: Partial<NativePlayer>) => unknown, onFailure?: () => void) {
  try {
    return await call(findNativePlayer() ?? {})
  } catch (error) {
    console.warn('[VideoPreview] call failed', error)
    return void onFailure?.()
  }
}

/** Turns a local path into the `file://` address that native code needs. */
async function normalizeAddress(given: string): Promise<string> {
  const address = given.trim()
  if (!address || /^(https?|content):/i.test(address)) return address
  const path = await toDevicePath(address).catch(() => address)
  if (path.startsWith('/')) return `file://${path}`
  return /^_(doc|www)\//i.test(path) ? `file:///${path}` : path
}

export const isSupported = async () => Boolean(await ask((player) => player.isSupportedByJs?.()))

export async function openVideoPreview({ url = '', title = '', poster = '', startPosition = 0 }) {
  const address = await normalizeAddress(url)
  if (!address) return warn('视频地址为空')
  if (!(await isSupported())) return warn('当前环境不支持原生预览')
  const isOpen = await ask(
    (player) => player.openVideoPreviewByJs?.({ url: address, title, poster, startPosition }),
    () => warn('openVideoPreviewByJs 调用失败'),
  )
  return Boolean(isOpen) || warn('原生预览未打开')
}

export const closeVideoPreview = async () =>
  (await isSupported()) && Boolean(await ask((player) => player.closeVideoPreviewByJs?.()))

/** The path of a JPEG of one frame; empty when the plug-in makes none. */
export async function captureVideoPoster(videoPath: string): Promise<string> {
  const url = await normalizeAddress(videoPath)
  if (!url) return ''
  const path = `${DOCUMENTS}im_video_poster_${uniqueName()}.jpg`
  const outputPath = await toDevicePath(path).catch(() => path)
  const answer = await ask((player) => player.captureVideoPosterByJs?.({ url, outputPath }))
  return typeof answer === 'string' && answer.trim() ? path : ''
}
