import { onScopeDispose, shallowReactive, watch } from 'vue'
import { useIsOpen } from '@/composables/useIsOpen'
import { appConfig } from '@/config'
import { avatarAddress } from '@/domain/im/liveShare/drawing'
import { exportCanvas, withCanvas, withPicture } from '@/platform/canvas'
import { readFile, releaseTempFile } from '@/platform/files'
import { platformName } from '@/platform/runtime'
import { downloadFile } from '@/platform/transfer'
import { attempt } from '@/utils/attempt'

/** A marker's 40 px on the densest screens. */
const SIDE = 160

/** The picture's top-left square as a disc; the picture itself when it cannot be cut. */
async function cropCircle(original: Blob): Promise<Blob> {
  const cut = (picture: ImageBitmap) =>
    withCanvas({ width: SIDE, height: SIDE }, (pen) => {
      const side = Math.min(picture.width, picture.height)
      pen.arc(SIDE / 2, SIDE / 2, SIDE / 2, 0, 2 * Math.PI)
      pen.fill()
      pen.globalCompositeOperation = 'source-in'
      pen.drawImage(picture, 0, 0, side, side, 0, 0, SIDE, SIDE)
      return exportCanvas(pen.canvas, 'png')
    })
  try {
    return (await withPicture(original, cut)) ?? original
  } catch (error) {
    console.warn('[cropCircle] error:', error)
    return original
  }
}

async function generateMarkerIcon(url: string): Promise<Blob | undefined> {
  const { status, tempFilePath } = await downloadFile({ url })
  if (status !== 200) return undefined
  const picture = await readFile(tempFilePath).finally(() => releaseTempFile(tempFilePath))
  return platformName === 'android' ? cropCircle(picture) : picture
}

/** Gives the function that finds an avatar's marker picture: none until it is made, or when it cannot be. */
export function useMarkerIcons(avatars: () => string[]) {
  const markerIcons = shallowReactive(new Map<string, string | undefined>())
  const isOpen = useIsOpen()

  async function load(avatar: string) {
    const url = avatarAddress(avatar, appConfig.baseUrl)
    if (!url || markerIcons.has(avatar)) return
    markerIcons.set(avatar, undefined)
    const { value: icon } = await attempt(generateMarkerIcon(url))
    if (icon && isOpen()) markerIcons.set(avatar, URL.createObjectURL(icon))
  }

  watch(avatars, (all) => Promise.all(all.map(load)), { immediate: true })
  onScopeDispose(() => {
    for (const icon of markerIcons.values()) if (icon) URL.revokeObjectURL(icon)
  })

  return (avatar: string) => markerIcons.get(avatar)
}
