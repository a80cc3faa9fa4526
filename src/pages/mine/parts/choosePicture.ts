import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { isCancelled, type MediaSource } from '@/platform/media'
import { chooseImage } from '@/utils/pageApi'

/** One picture's temporary path; nothing when the user backs out or the chooser fails. */
export async function choosePicture(sources?: MediaSource[]): Promise<string | undefined> {
  try {
    return (await chooseImage(1, sources)).tempFilePaths[0]
  } catch (error) {
    if (!isCancelled(error)) showToast(tr('选择图片失败'))
    return undefined
  }
}
