import { uploadAvatar } from '@/api/userApi'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { noteSession } from '@/utils/auth'

/** Uploads a temporary picture and releases it. Gives its address, or nothing once the user has been told. */
async function upload(filePath: string, isSameSession: () => boolean): Promise<string | undefined> {
  try {
    const { imgUrl } = await uploadAvatar({ filePath })
    if (!imgUrl) throw new Error('The reply holds no address')
    return isSameSession() ? imgUrl : undefined
  } catch (error) {
    console.error('上传头像失败', error)
    if (isSameSession()) showToast(tr('头像上传失败，请重试'), { icon: 'error' })
    return undefined
  } finally {
    releaseTempFile(filePath)
  }
}

/** One mask from the tap on: raised only once the picture is made, it could land on another page. */
export function sendAvatar(makePicture: () => Promise<string | undefined>) {
  const isSameSession = noteSession()
  return withLoading(tr('上传中...'), async () => {
    const filePath = await makePicture()
    return filePath && upload(filePath, isSameSession)
  })
}
