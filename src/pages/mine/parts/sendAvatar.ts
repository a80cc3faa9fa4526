import { uploadAvatar } from '@/api/userApi'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { getSessionNumber } from '@/utils/auth'

/** Uploads a temporary picture and releases it. Gives its address, or nothing once the user has been told. */
export async function sendAvatar(filePath: string): Promise<string | undefined> {
  const session = getSessionNumber()
  try {
    const { imgUrl } = await withLoading(tr('上传中...'), () => uploadAvatar({ filePath }))
    if (!imgUrl) throw new Error('The reply holds no address')
    return session === getSessionNumber() ? imgUrl : undefined
  } catch (error) {
    console.error('上传头像失败', error)
    if (session === getSessionNumber()) showToast(tr('头像上传失败，请重试'), { icon: 'error' })
    return undefined
  } finally {
    releaseTempFile(filePath)
  }
}
