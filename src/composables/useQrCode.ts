import { onScopeDispose, readonly, ref } from 'vue'
import { releaseTempFile } from '@/platform/files'
import { drawQrCode, type QrCodeLook } from '@/utils/qrCode'

/** One QR picture at a time. `image` is its file, for `vy-qr-code` and the album; empty while it is drawn. */
export function useQrCode() {
  const image = ref('')
  let latest = 0

  function clear() {
    latest++
    releaseTempFile(image.value)
    image.value = ''
  }

  async function draw(text: string, look?: QrCodeLook) {
    clear()
    const turn = latest
    const path = await drawQrCode(text, look)
    if (turn === latest) image.value = path
    else releaseTempFile(path)
  }

  onScopeDispose(clear)

  return { image: readonly(image), draw, clear }
}
