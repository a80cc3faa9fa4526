/*
 * Chooses between the app's and the web's upload once, when the module loads, and stores
 * signatures through the one chosen. The two take different input: the app reads a file by its
 * path, the web needs the bytes, which `uploadSignImage` decodes from base64.
 */
import { fromBase64 } from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import { createLocalId } from '@/utils/common'
import { uploadAppFile } from './appUpload'
import type { UploadRequest } from './types'
import { uploadWebFile } from './webUpload'

/** The upload that suits this build. */
export const uploadLocalFile = isAppRuntime ? uploadAppFile : uploadWebFile

interface SignUpload extends Pick<UploadRequest, 'onProgress'> {
  path?: string
  base64?: string
  userName?: string
}

/** Stores what the signature board exported and resolves its address. */
export async function uploadSignImage({ path, base64 = '', userName, onProgress }: SignUpload) {
  // Each runtime demands only the input it uses, so a missing `base64` does not matter in the app,
  // nor a missing `path` on the web.
  if (isAppRuntime && !path) throw new Error('sign path is empty')
  if (!isAppRuntime && !base64) throw new Error('sign base64 is empty')
  const contentType = 'image/png'
  const { url } = await uploadLocalFile({
    ...(isAppRuntime ? { filePath: path } : { file: fromBase64(base64, contentType) }),
    bizType: 'sign-upload',
    dir: 'images/sign/',
    fileName: `${userName || 'sign'}-${createLocalId('sign')}.png`,
    contentType,
    onProgress,
  })
  return url
}
