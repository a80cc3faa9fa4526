import { onScopeDispose, readonly, ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { releaseTempFile } from '@/platform/files'
import { drawQrCode, type QrCodeLook } from '@/utils/qrCode'

/** One QR picture at a time. `image` is its file, for `vy-qr-code` and the album; empty while it is drawn. */
export function useQrCode() {
  const image = ref('')
  const latest = useLatest()

  function clear() {
    latest.cancel()
    releaseTempFile(image.value)
    image.value = ''
  }

  async function draw(text: string, look?: QrCodeLook) {
    clear()
    const isCurrent = latest.take()
    const path = await drawQrCode(text, look)
    if (isCurrent()) image.value = path
    else releaseTempFile(path)
  }

  onScopeDispose(clear)

  return { image: readonly(image), draw, clear }
}
