import { toNumber, toText } from '@/domain/values'
import { extensionOf } from './fileTypes'
import { decodeLeniently } from './objectStore'
import { formatFileSize, MB } from './sizes'

// A repair estimate (见积书) is up to nine photos or one PDF. Its messages are Chinese in every language.

/** @public */
export const MAX_JIANJISHU_ATTACHMENT_SIZE = 3 * MB
/** @public */
export const MAX_JIANJISHU_IMAGE_COUNT = 9

const pathOf = (attachment: unknown) =>
  toText(attachment)
    .trim()
    .replace(/[?#].*/s, '')

export const getAttachmentExt = (attachment: unknown) => extensionOf(pathOf(attachment))

export const getAttachmentName = (attachment: unknown) =>
  decodeLeniently(pathOf(attachment).split('/').at(-1) || '附件')

/** @public */
export const normalizeAttachmentList = (list: unknown): string[] =>
  Array.isArray(list) ? list.filter((entry) => toText(entry).trim()) : []

const PHOTO_EXTENSIONS = ['jpg', 'jpeg', 'png']

/** @public */
export const isImageAttachment = (attachment: unknown) =>
  PHOTO_EXTENSIONS.includes(getAttachmentExt(attachment))

/** @public */
export const isPdfAttachment = (attachment: unknown) => getAttachmentExt(attachment) === 'pdf'

/** @public */
export const getImageAttachments = (list: unknown) => normalizeAttachmentList(list).filter(isImageAttachment)

/** @public */
export const getPdfAttachments = (list: unknown) => normalizeAttachmentList(list).filter(isPdfAttachment)

/** Decided by the first entry alone. @public */
export function getAttachmentMode(list: unknown): 'pdf' | 'image' | '' {
  const [first] = normalizeAttachmentList(list)
  if (first === undefined) return ''
  return isPdfAttachment(first) ? 'pdf' : 'image'
}

/** @public */
export const formatAttachmentSize = (bytes: unknown) =>
  toNumber(bytes) ? formatFileSize(toNumber(bytes)) : '0KB'

const tooManyPhotos = (limit: number) => `图片最多上传${limit}张`

/** What is wrong with a list; empty when nothing is. @public */
export function validateAttachmentList(list: unknown, maxImageCount = MAX_JIANJISHU_IMAGE_COUNT): string {
  const photos = getImageAttachments(list).length
  const pdfs = getPdfAttachments(list).length
  if (photos + pdfs < normalizeAttachmentList(list).length) return '见积书仅支持图片或PDF'
  if (pdfs > 1) return '只允许上传一个PDF'
  if (photos > 0 && pdfs > 0) return '图片和PDF不能同时上传'
  return photos > maxImageCount ? tooManyPhotos(maxImageCount) : ''
}

/** By a file's own name, in which "#" and "?" end nothing, as they do in an address. */
export const isPdfName = (fileName: string) => extensionOf(fileName) === 'pdf'

interface SelectedFile {
  fileName: string
  fileSize: number
  /** Anything but "pdf" is a photo. */
  type?: string
  currentList?: unknown
  maxImageCount?: number
}

/** Why a chosen file may not be added; empty when it may. @public */
export function validateSelectedFile(selected: SelectedFile): string {
  const { fileName, fileSize, type, currentList, maxImageCount = MAX_JIANJISHU_IMAGE_COUNT } = selected
  const mode = getAttachmentMode(currentList)
  if (fileSize > MAX_JIANJISHU_ATTACHMENT_SIZE) return '单个文件不能超过3MB'
  if (type === 'pdf') {
    if (!isPdfName(fileName)) return '仅支持上传PDF文件'
    if (mode === 'image') return '已上传图片，请全部删除后再上传PDF'
    return mode === 'pdf' ? '只允许上传一个PDF，请先删除' : ''
  }
  if (!PHOTO_EXTENSIONS.includes(extensionOf(fileName))) return '仅支持上传jpg、jpeg、png图片'
  if (mode === 'pdf') return '已上传PDF，请删除后再上传图片'
  return normalizeAttachmentList(currentList).length >= maxImageCount ? tooManyPhotos(maxImageCount) : ''
}
