import { ref } from 'vue'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile } from '@/platform/files'
import { useUserStore } from '@/store'
import { choosePicture } from '@/utils/choosePicture'
import { createLocalId } from '@/utils/common'
import { uploadLocalFile } from '@/utils/upload'

/** Takes one photo with the camera and stores it as it is. Shots may overlap; they share one progress. */
export function usePhotoShot(folder: () => string, onStored: (url: string) => void) {
  const user = useUserStore()
  const running = ref(0)
  const progress = ref(0)

  async function store(filePath: string) {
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
    const path = await choosePicture(['camera'])
    if (!path) return
    running.value++
    progress.value = 0
    try {
      onStored(await store(path))
    } catch (error) {
      console.warn('[car-upload] uploading the photo failed', error)
      showToast(tr('上传失败'))
    } finally {
      running.value--
      releaseTempFile(path)
    }
  }

  return { running, progress, shoot }
}
