import { ref } from 'vue'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { chooseImages, isCancelled } from '@/platform/media'
import { useUserStore } from '@/store'
import { createLocalId } from '@/utils/common'
import { findDamage } from '@/utils/findDamage'
import { uploadLocalFile } from '@/utils/upload'

/** Takes one photo with the camera and stores it as it is. Shots may overlap; they share one progress. */
export function usePhotoShot(folder: () => string, onStored: (url: string) => void) {
  const user = useUserStore()
  const running = ref(0)
  const progress = ref(0)

  async function store(filePath: string) {
    if (!filePath) throw new Error('local file path invalid')
    const { url } = await uploadLocalFile({
      filePath,
      bizType: 'vy-car-upload',
      dir: `images/${folder() || 'car'}`,
      fileName: `${user.name || 'car'}-${createLocalId('car-upload')}.jpeg`,
      contentType: 'image/jpeg',
      onProgress: ({ percent }) => (progress.value = Math.round(percent)),
    })
    if (!url) throw new Error('upload url missing')
    return url
  }

  async function shoot() {
    const [shot] = await chooseImages('camera', 1, { isCompressed: true }).catch((error: unknown) => {
      console.warn('[car-upload] no photo was taken', error)
      if (!isCancelled(error)) showToast(tr('选择图片失败'))
      return []
    })
    if (!shot) return
    const damage = await findDamage(shot.path)
    if (damage) {
      releaseTempFile(shot.path)
      return showToast(damage)
    }
    running.value++
    progress.value = 0
    try {
      onStored(await store(shot.path))
    } catch (error) {
      console.warn('[car-upload] uploading the photo failed', error)
      showToast(tr('上传失败'))
    } finally {
      running.value--
      releaseTempFile(shot.path)
    }
  }

  return { running, progress, shoot }
}
