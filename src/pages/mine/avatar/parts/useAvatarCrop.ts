import { onMounted, onScopeDispose, ref, useTemplateRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { appConfig } from '@/config'
import { frameSize, startFrame, type CropFrame } from '@/domain/user/cropFrame'
import { resolveAvatar } from '@/domain/user/profile'
import { tr } from '@/locales'
import { exportCanvas, withCanvas, withPicture } from '@/platform/canvas'
import { showToast, withLoading } from '@/platform/feedback'
import { releaseTempFile, writeTempFile } from '@/platform/files'
import { getImageInfo } from '@/platform/media'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { choosePicture } from '@/utils/choosePicture'
import { ensureImageCached } from '@/utils/imageCache'
import { leavePage } from '@/utils/tab'
import { sendAvatar } from '../../parts/sendAvatar'

/** Cuts the frame out of the picture as it is shown: stretched to a square. */
async function cut(path: string, frame: CropFrame, side: number): Promise<string> {
  const image = await withPicture(path, (picture) =>
    withCanvas(frameSize(frame, side), (context) => {
      context.drawImage(picture, -frame.cutL, -frame.cutT, side, side)
      return exportCanvas(context.canvas, 'png', 0.5)
    }),
  )
  if (!image) throw new Error('The frame is empty')
  return writeTempFile(image, 'avatar.png')
}

/** Rejects when the file is no picture. */
const readable = (path: string) => getImageInfo(path).then(() => path)

function reportUnusablePicture(): undefined {
  showToast(tr('图片处理失败'), { icon: 'error' })
}

/** The element with the ref "root" gives the area its width. */
export function useAvatarCrop() {
  const user = useUserStore()
  const page = usePage()
  const root = useTemplateRef<HTMLElement>('root')
  const latest = useLatest()
  const { busy, run } = useBusy()
  /** Empty until a picture has been read. */
  const imageSrc = ref('')
  const side = ref(0)
  const frame = ref(startFrame(0))

  function show(path: string) {
    releaseTempFile(imageSrc.value)
    imageSrc.value = path
    side.value = root.value?.clientWidth ?? 0
    frame.value = startFrame(side.value)
  }

  async function chooseAvatar() {
    const path = await choosePicture()
    if (!path) return
    const reading = readable(path)
    reading.catch(reportUnusablePicture)
    await latest.run(reading, show)
  }

  const cutFrame = () => withLoading(tr('图片生成中...'), () => cut(imageSrc.value, frame.value, side.value))

  const submit = () =>
    run(async () => {
      const address = await sendAvatar(() => cutFrame().catch(reportUnusablePicture))
      if (!address) return
      user.SET_AVATAR(address)
      showToast(tr('修改成功'), { icon: 'success' })
      if (page.isVisible.value) await leavePage()
    })

  onMounted(() => {
    const current = resolveAvatar(user.avatar, appConfig.baseUrl)
    if (current) void latest.run(ensureImageCached(current, 'avatar').then(readable), show)
  })
  onScopeDispose(() => releaseTempFile(imageSrc.value))

  return { imageSrc, side, frame, busy, chooseAvatar, submit }
}
