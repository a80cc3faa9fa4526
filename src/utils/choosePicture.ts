import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { isCancelled, type MediaSource } from '@/platform/media'
import { findDamage } from './findDamage'
import { chooseImage } from './upload/pagePhotos'

/** One picture's temporary path; nothing when the user backs out or has been told why there is none. */
export async function choosePicture(sources: MediaSource[] = ['album', 'camera']) {
  try {
    const [path = ''] = (await chooseImage(1, sources)).tempFilePaths
    const damage = await findDamage(path)
    if (!damage) return path
    releaseTempFile(path)
    showToast(damage)
  } catch (error) {
    console.warn('[media] no picture was chosen', error)
    if (!isCancelled(error)) showToast(tr('选择图片失败'))
  }
  return undefined
}
