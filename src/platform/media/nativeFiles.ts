import { showToast } from '../feedback/notices'
import {
  baseName,
  copyFile,
  getFileInfo,
  releaseTempFile,
  removeFile,
  StorageFullError,
  tempPath,
  toDevicePath,
} from '../files'
import { TEMPORARY } from '../files/paths'
import { platformName } from '../runtime'
import { compressImage } from './images'
import { READING_TIME_MS } from './limit'
import type { ChosenFile, MediaSource } from './types'

export const COMPRESSED_QUALITY = 80

export interface NativeFile {
  uri?: string
}

const sizeOf = async (path: string) => (await getFileInfo(path))?.size ?? 0
const bare = (uri: string) => uri.replace(/^file:\/\//, '')

/**
 * The camera writes for us alone, and iOS hands out nothing but copies. Android's album gives either a copy in
 * our cache or the user's own file.
 */
export async function removeIfOurs(uri: string, source: MediaSource) {
  try {
    const cacheFolder = bare(await toDevicePath(TEMPORARY)).replace(/_tmp\/?$/, '')
    const isOurs = source === 'camera' || platformName === 'ios' || bare(uri).startsWith(cacheFolder)
    if (isOurs) await removeFile(uri)
  } catch (error) {
    console.warn('[media] the original stays', error)
  }
}

/** A copy of our own, so that releasing it can never touch the user's original. */
export async function toChosenFile({ uri = '' }: NativeFile, source: MediaSource): Promise<ChosenFile> {
  const name = baseName(uri)
  const path = tempPath(name)
  try {
    await copyFile(uri, path)
  } catch (error) {
    releaseTempFile(path)
    if (!(error instanceof StorageFullError)) throw error
    showToast(error.message, { duration: READING_TIME_MS })
    throw new Error('chooseMedia:fail cancelled, the phone is full')
  }
  await removeIfOurs(uri, source)
  return { path, name, size: await sizeOf(path) }
}

/** Android's plug-in ignores `quality`. An animation stays as it is, as does a picture that would not shrink. */
export async function compressOnAndroid(file: ChosenFile): Promise<ChosenFile> {
  if (platformName !== 'android' || file.path.endsWith('.gif')) return file
  try {
    const path = await compressImage(file.path, COMPRESSED_QUALITY)
    const size = await sizeOf(path)
    const isSmaller = size > 0 && size < file.size
    releaseTempFile(isSmaller ? file.path : path)
    return isSmaller ? { path, size, name: file.name.replace(/(\.\w+)?$/, '.jpg') } : file
  } catch (error) {
    console.warn('[media] the picture could not be compressed', error)
    return file
  }
}
