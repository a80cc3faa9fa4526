import { extensionOf } from '@/domain/files/fileTypes'
import { BINARY_TYPE, contentTypeOf } from '@/domain/upload/fileFacts'
import { baseName } from '@/platform/files'
import { uploadLocalFile } from '@/utils/upload'
import type { UploadProgressEvent } from '@/utils/upload/types'

type OnProgress = (event: UploadProgressEvent) => void

export interface ImUploadOptions {
  fileName?: string
  contentType?: string
  onProgress?: OnProgress
}

export interface ImUploadResult {
  url: string
  key: string
}

/** Video formats that only a chat uploads. Any other extension takes its type from `contentTypeOf`. */
const VIDEO_TYPES = new Map([
  ['mov', 'video/quicktime'],
  ['m4v', 'video/x-m4v'],
  ['avi', 'video/x-msvideo'],
  ['mkv', 'video/x-matroska'],
])

function knownTypeOf(fileName: string) {
  const extension = extensionOf(fileName)
  const type = VIDEO_TYPES.get(extension) ?? contentTypeOf(extension)
  return type === BINARY_TYPE ? undefined : type
}

const uploader =
  (kind: string, dir: string, defaultType: string) =>
  async (filePath: string, given: ImUploadOptions | OnProgress = {}): Promise<ImUploadResult> => {
    const options: ImUploadOptions = typeof given === 'function' ? { onProgress: given } : given
    const fileName = options.fileName || baseName(filePath) || `${kind}-${Date.now()}`
    const { url, key } = await uploadLocalFile({
      filePath,
      bizType: `im-${kind}`,
      dir,
      fileName,
      contentType: options.contentType || knownTypeOf(fileName) || defaultType,
      onProgress: options.onProgress,
    })
    return { url, key }
  }

export const uploadImage: (
  filePath: string,
  options?: Omit<ImUploadOptions, 'onProgress'>,
) => Promise<ImUploadResult> = uploader('image', 'images/im/', 'image/jpeg')
export const uploadVideo = uploader('video', 'videos/im/', 'video/mp4')
export const uploadVoice = uploader('voice', 'voice/im/', 'audio/mpeg')
export const uploadFile = uploader('file', 'files/im/', BINARY_TYPE)
