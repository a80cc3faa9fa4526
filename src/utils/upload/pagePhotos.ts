/*
 * Lets the user choose pictures for a page and uploads them. `chooseImage` returns local paths,
 * which the caller can pass to `uploadImage` or `uploadImages` for the addresses.
 */
import { t } from '@/locales'
import { showActionSheet, showToast, withLoading } from '@/platform/feedback'
import { baseName, uniqueName } from '@/platform/files'
import { chooseImages, type MediaSource } from '@/platform/media'
import { errorText } from '@/utils/request'
import { uploadLocalFile } from './localUpload'

/**
 * Functions rather than texts, so that each label is translated when the sheet opens, not when the
 * module loads.
 */
const sourceLabels = { camera: () => t('common.camera'), album: () => t('common.album') }

export async function chooseImage(count: number, sources: MediaSource[]) {
  const choice = sources.length > 1 ? await showActionSheet(sources.map((name) => sourceLabels[name]())) : 0
  // A dismissed sheet gives null, which must be told apart from 0, the first source. An empty
  // `sources` finds no source either and ends in the same error.
  const source = choice === null ? undefined : sources[choice]
  if (!source) throw new Error('chooseImage:fail cancel')
  const tempFiles = await chooseImages(source, count, { isCompressed: true })
  return { tempFiles, tempFilePaths: tempFiles.map(({ path }) => path) }
}

export async function uploadImage(filePath: string): Promise<string> {
  const fileName = baseName(filePath) || `upload-${uniqueName().replace('_', '-')}.jpg`
  try {
    return (await uploadLocalFile({ filePath, fileName, bizType: 'page-image', dir: 'images/up/' })).url
  } catch (error) {
    throw errorText(error, '上传失败')
  }
}

/**
 * The uploads run side by side, and the addresses keep the order of the paths. One failure rejects
 * the whole list, though uploads already under way are not stopped.
 */
export async function uploadImages(filePaths: string[]): Promise<string[]> {
  try {
    return await withLoading(t('tip_message.upload'), () => Promise.all(filePaths.map(uploadImage)))
  } catch (error) {
    showToast('上传失败')
    console.error('上传失败:', error)
    throw error
  }
}
