import { onScopeDispose, shallowRef } from 'vue'

/** Where the finger is in the window, and how far that is from where it came down. */
export interface DragPoint {
  x: number
  y: number
  dx: number
  dy: number
}

interface DragSteps {
  /** A finger that strays no further than this has not moved. */
  slack?: number
  move?: (point: DragPoint) => void
  /** The finger has lifted, or the system has taken the touch over. Not called when the component unmounts. */
  end?: (point: DragPoint & { hasMoved: boolean }) => void
}

const CLICK_FOLLOWS_WITHIN_MS = 450

/** The click that a lifted finger is about to make belongs to the gesture, not to whatever lies under it. */
export function swallowComingClick() {
  const listening = new AbortController()
  const stop = () => listening.abort()
  const options = { capture: true, signal: listening.signal }
  function swallow(click: Event) {
    click.preventDefault()
    click.stopPropagation()
    stop()
  }
  window.addEventListener('click', swallow, options)
  // A long gesture ends without a click, and must not cost the next tap.
  window.addEventListener('pointerdown', stop, options)
  setTimeout(stop, CLICK_FOLLOWS_WITHIN_MS)
}

/**
 * Call `follow` from a `pointerdown`; it follows that finger, or the mouse, until it lifts. A drag that has
 * moved makes no click. Give the element `touch-action: none`, or the page's scrolling takes the touch.
 */
export function useDrag() {
  const isDragging = shallowRef(false)
  let listening: AbortController | undefined

  function stop() {
    listening?.abort()
    isDragging.value = false
  }

  function follow(down: PointerEvent, { slack = 0, move, end }: DragSteps) {
    if (!down.isPrimary || down.button !== 0) return
    stop()
    listening = new AbortController()
    const pointOf = ({ clientX: x, clientY: y }: PointerEvent) => ({
      x,
      y,
      dx: x - down.clientX,
      dy: y - down.clientY,
    })
    let point = pointOf(down)

    function hear(event: PointerEvent) {
      if (event.pointerId !== down.pointerId) return
      // A cancelled touch reports no place.
      if (event.type !== 'pointercancel') point = pointOf(event)
      if (event.type === 'pointermove') {
        isDragging.value ||= Math.max(Math.abs(point.dx), Math.abs(point.dy)) > slack
        if (isDragging.value) move?.(point)
        return
      }
      const hasMoved = isDragging.value
      stop()
      if (hasMoved) swallowComingClick()
      end?.({ ...point, hasMoved })
    }

    // On the window: a row that is reordered under the finger would lose a capture of the pointer.
    for (const type of ['pointermove', 'pointerup', 'pointercancel'] as const)
      window.addEventListener(type, hear, { capture: true, signal: listening.signal })
  }

  onScopeDispose(stop)
  return { isDragging, follow }
}
