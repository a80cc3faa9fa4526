import { extensionOf, PICTURE_EXTENSIONS } from '@/domain/files/fileTypes'
import { withoutQuery } from '@/domain/files/objectStore'
import { MB } from '@/domain/files/sizes'
import { fillIn, tr } from '@/locales'
import { getDownloadUrl } from '../addresses'
import type { ImMessage } from '../message'

/** Each extension, and the subtype of its MIME type. */
const VIDEO_FORMATS = [
  { extension: 'mov', subtype: 'quicktime' },
  { extension: 'm4v', subtype: 'x-m4v' },
  { extension: 'webm', subtype: 'webm' },
  { extension: 'avi', subtype: 'x-msvideo' },
  { extension: 'mkv', subtype: 'matroska' },
  { extension: 'mp4', subtype: 'mp4' },
]
const chatVideoExtensions = VIDEO_FORMATS.map(({ extension }) => extension)

const MAX_VIDEO_SECONDS = 60
export const MAX_UPLOAD_BYTES = 50 * MB

const isOfFamily =
  (family: string, extensions: string[]) =>
  (name: string, type = '') =>
    type.toLowerCase().startsWith(family) || extensions.includes(extensionOf(name))

const isImageFile = isOfFamily('image/', PICTURE_EXTENSIONS)
export const isVideoFile = isOfFamily('video/', chatVideoExtensions)

/** Pictures and videos have their own entries; they are not sent as documents. */
export const isBlockedFilePickerMedia = (name: string, type = '') =>
  isImageFile(name, type) || isVideoFile(name, type)

const lastSegment = (path: string) => path.split(/[/\\]/).at(-1) ?? ''

export const resolveLocalFileName = (path: string, prefix: string, now: number) =>
  lastSegment(withoutQuery(path)) || `${prefix}-${now}`

/** The MIME type by the name's extension, for a video whose chooser gave none. */
export const videoTypeOf = (name: string) =>
  `video/${VIDEO_FORMATS.find(({ extension }) => extension === extensionOf(name))?.subtype ?? 'mp4'}`

function resolveVideoExtension(type: string, ...names: string[]): string {
  const byType = VIDEO_FORMATS.find(({ subtype }) => type.toLowerCase().includes(subtype))
  if (byType || /^video\//i.test(type)) return byType?.extension ?? 'mp4'
  const extensions = names.map((name) => extensionOf(withoutQuery(name)))
  return extensions.find((extension) => chatVideoExtensions.includes(extension)) ?? 'mp4'
}

/** The chosen name, under the extension that suits the video's type. */
export function resolveVideoUploadFileName(name: string, path: string, type: string, now: number): string {
  const base = withoutQuery(name || resolveLocalFileName(path, 'video', now))
  const stem = base.replace(/(?<=.)\.[^.]*$/s, '') || `video-${now}`
  return `${stem}.${resolveVideoExtension(type, base, path)}`
}

export const buildVideoPosterFileName = (videoName: string, now: number) =>
  `${videoName.trim().replace(/\.[^.]*$/, '') || `video-${now}`}-poster.jpg`

/** Why a video may not be sent; empty when it may. */
export function validateVideoSelection({ duration, size }: { duration: number; size: number }): string {
  if (duration > MAX_VIDEO_SECONDS)
    return fillIn(tr('视频时长不能超过{seconds}秒'), { seconds: MAX_VIDEO_SECONDS })
  return size > MAX_UPLOAD_BYTES ? tr('视频大小不能超过50MB') : ''
}

/** Those that still wait for the connection count as neither. */
export function getBatchSummary({ sent = 0, waiting = 0, failed = 0 }): string {
  if (sent + waiting === 0) return tr('发送失败')
  if (failed > 0) return fillIn(tr('成功{done}个，失败{failed}个'), { done: sent, failed })
  return sent > 1 ? fillIn(tr('已发送{sent}个文件'), { sent }) : tr('发送成功')
}

/** A sender chooses names and addresses, so nothing but these letters and digits reaches a path. */
const plainExtension = (name: string) => /\.([a-z\d]+)$/i.exec(lastSegment(name))?.[1]?.toLowerCase() ?? ''

const addressExtension = (address: string) => plainExtension(address.replace(/^\w+:\/\/[^/]*|[?#].*/gs, ''))

/** The name to give the file cache for a voice, a video or a document. Only its extension is used. */
export function getCacheFileName(message: ImMessage): string {
  const { type, fileName = '' } = message
  if (type === 'file') return ['file', plainExtension(fileName)].filter(Boolean).join('.')
  const fallback = type === 'voice' ? 'mp3' : 'mp4'
  return `${type}.${addressExtension(getDownloadUrl(message)) || fallback}`
}

/** The album tells a video's format by its extension, and the sender's file name is the best source of that. */
export function getAlbumFileName(video: ImMessage): string {
  const extension = plainExtension(video.fileName ?? '')
  return chatVideoExtensions.includes(extension) ? `video.${extension}` : getCacheFileName(video)
}
