import { computed, shallowRef, type Ref } from 'vue'

export interface Size {
  width: number
  height: number
}

const BUTTON = 56
const GAP = { side: 12, top: 96, bottom: 110 }
/** A finger that moves no further than this has tapped. */
const TAP_SLACK = 4

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** A floating button that can be moved off whatever it covers. */
export function useDraggedButton(viewport: Ref<Size>, on: { tap: () => void; drag: () => void }) {
  const dropped = shallowRef<{ left: number; top: number }>()
  let grip: { x: number; y: number; left: number; top: number } | undefined
  let hasMoved = false

  const position = computed(() => {
    const { width, height } = viewport.value
    const { left = width, top = height - BUTTON - Math.round(0.11 * height) } = dropped.value ?? {}
    return {
      left: within(left, GAP.side, width - BUTTON - GAP.side),
      top: within(top, GAP.top, height - BUTTON - GAP.bottom),
    }
  })

  const release = () => (grip = undefined)

  const listeners = {
    pointerdown({ clientX, clientY, currentTarget, pointerId }: PointerEvent) {
      if (currentTarget instanceof Element) currentTarget.setPointerCapture(pointerId)
      grip = { x: clientX, y: clientY, ...position.value }
      // A long drag ends without a click, and its mark must not swallow this touch.
      hasMoved = false
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      if (!grip) return
      const [right, down] = [clientX - grip.x, clientY - grip.y]
      dropped.value = { left: grip.left + right, top: grip.top + down }
      hasMoved ||= Math.max(Math.abs(right), Math.abs(down)) > TAP_SLACK
      if (hasMoved) on.drag()
    },
    pointerup: release,
    pointercancel: release,
    click() {
      if (!hasMoved) on.tap()
      hasMoved = false
    },
  }

  return { position, listeners }
}
