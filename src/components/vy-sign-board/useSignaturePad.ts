/*
 * Binds a signature pad to a canvas and keeps it fitted to the size of its element. The pad is
 * loaded on mounting, and the observer then calls `fit`, which sets orientation and resolution,
 * repaints strokes and mark, and reports the board ready. Clearing drops strokes, mark and signed
 * state together.
 */
import type SignaturePad from 'signature_pad'
import { onMounted, onUnmounted, ref, type Ref } from 'vue'
import { INK_COLOR, paintMark } from './signature'

interface PadOptions {
  backgroundColor: string
  horizontal: boolean
  onFirstTouch: () => void
}

/** Sharp enough for print, and small enough to send on a bad connection. */
const MAX_PIXEL_RATIO = 2

export function useSignaturePad(canvas: Readonly<Ref<HTMLCanvasElement | null>>, options: PadOptions) {
  const isReady = ref(false)
  const isSigned = ref(false)
  /** An upright board on which the user signs with the phone turned sideways. */
  const isTurned = ref(false)
  let pad: SignaturePad | undefined
  // Kept because the mark is no stroke of the pad, so `fit` has to paint it again itself.
  let mark: string[] = []

  function drawMark(lines: string[]) {
    mark = lines
    if (canvas.value) paintMark(canvas.value, lines, isTurned.value)
  }

  function clear() {
    pad?.clear()
    mark = []
    isSigned.value = false
  }

  function fit() {
    const element = canvas.value
    // An element that is not displayed has no width; the observer calls again once it gets one.
    if (!element?.offsetWidth || !pad) return
    const { offsetWidth: width, offsetHeight: height } = element
    const mustTurn = options.horizontal && height > width
    // Strokes made before the screen turned would come out sideways and cut off.
    if (mustTurn !== isTurned.value) clear()
    isTurned.value = mustTurn
    const ratio = Math.min(window.devicePixelRatio || 1, MAX_PIXEL_RATIO)
    // Setting the size wipes the canvas and its scale, hence the order: size, scale, strokes,
    // mark. A 300 by 150 board at ratio 3 is capped to 600 by 300.
    Object.assign(element, { width: width * ratio, height: height * ratio })
    element.getContext('2d')?.scale(ratio, ratio)
    pad.redraw()
    drawMark(mark)
    isReady.value = true
  }

  const observer = new ResizeObserver(fit)

  onMounted(async () => {
    const { default: Pad } = await import('signature_pad')
    // The component may have been unmounted while the library was loading.
    if (!canvas.value) return
    const { backgroundColor } = options
    pad = new Pad(canvas.value, { backgroundColor, penColor: INK_COLOR, minWidth: 1.2, maxWidth: 3.6 })
    pad.addEventListener('beginStroke', () => {
      // Only the first stroke after a clearing counts as the first touch.
      if (isSigned.value) return
      isSigned.value = true
      options.onFirstTouch()
    })
    observer.observe(canvas.value)
  })

  onUnmounted(() => {
    observer.disconnect()
    pad?.off()
  })

  return { isReady, isSigned, isTurned, drawMark, clear }
}
