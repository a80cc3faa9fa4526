import { computed, shallowRef } from 'vue'
import { useDrag } from '@/composables/useDrag'
import { keepWithin } from '@/domain/values'

interface Size {
  width: number
  height: number
}

const BUTTON = 56
const GAP = { side: 12, top: 96, bottom: 110 }
/** A finger that moves no further than this has tapped. */
const TAP_SLACK = 4

/** A floating button that can be moved off whatever it covers. */
export function useDraggedButton(viewport: Size, onDrag: () => void) {
  const dropped = shallowRef<{ left: number; top: number }>()
  const { follow } = useDrag()

  const position = computed(() => {
    const { width, height } = viewport
    const { left = width, top = height - BUTTON - Math.round(0.11 * height) } = dropped.value ?? {}
    return {
      left: keepWithin(left, GAP.side, width - BUTTON - GAP.side),
      top: keepWithin(top, GAP.top, height - BUTTON - GAP.bottom),
    }
  })

  function grab(event: PointerEvent) {
    const { left, top } = position.value
    follow(event, {
      slack: TAP_SLACK,
      move({ dx, dy }) {
        dropped.value = { left: left + dx, top: top + dy }
        onDrag()
      },
    })
  }

  return { position, grab }
}
