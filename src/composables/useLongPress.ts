import { onScopeDispose } from 'vue'
import { swallowComingClick, useDrag } from './useDrag'

const HOLD_MS = 350
const SLACK = 10

/**
 * Listeners for `v-on`. `pressed` runs when a finger has rested on the element, and the tap that ends that press
 * is swallowed. A right click and the keyboard's menu key count as a press too.
 */
export function useLongPress(pressed: (point: { x: number; y: number }) => void) {
  const { follow } = useDrag()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isDown = false
  const cancel = () => clearTimeout(timer)
  onScopeDispose(cancel)

  return {
    pointerdown(down: PointerEvent) {
      cancel()
      if (!down.isPrimary || down.button !== 0) return
      let hasFired = false
      isDown = true
      timer = setTimeout(() => {
        hasFired = true
        pressed({ x: down.clientX, y: down.clientY })
      }, HOLD_MS)
      follow(down, {
        slack: SLACK,
        move: cancel,
        end() {
          cancel()
          isDown = false
          if (hasFired) swallowComingClick()
        },
      })
    },
    contextmenu(event: MouseEvent) {
      event.preventDefault()
      // Android reports a resting finger in this way as well.
      if (!isDown) pressed({ x: event.clientX, y: event.clientY })
    },
  }
}
