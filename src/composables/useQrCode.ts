import { onScopeDispose, readonly, ref } from 'vue'
import { releaseTempFile } from '@/platform/files'
import { drawQrCode, type QrCodeLook } from '@/utils/qrCode'
import { createTurns } from '@/utils/turns'

/** One QR picture at a time. `image` is its file, for `vy-qr-code` and the album; empty while it is drawn. */
export function useQrCode() {
  const image = ref('')
  const turns = createTurns()

  function clear() {
    turns.cancel()
    releaseTempFile(image.value)
    image.value = ''
  }

  async function draw(text: string, look?: QrCodeLook) {
    clear()
    const isCurrent = turns.take()
    const path = await drawQrCode(text, look)
    if (isCurrent()) image.value = path
    else releaseTempFile(path)
  }

  onScopeDispose(clear)

  return { image: readonly(image), draw, clear }
}
