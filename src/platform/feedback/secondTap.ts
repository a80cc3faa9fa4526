import { useEventListener, useMutationObserver } from '@vueuse/core'
import { defineComponent } from 'vue'

// The second tap of a double tap belongs to what the first one hit. Where that has given way to something else, be it
// a row that slid up or a page that a sheet has uncovered, it goes by unheard. All around it taps count, and a finger
// that comes down there may still scroll or drag.

/** Nobody sees what has come under his finger, and taps on it, any sooner. */
const REST_MS = 400
const FINGER_PX = 22
const CONTROL = 'a, button, input, label, textarea'

interface Tap {
  x: number
  y: number
  control?: Element
  /** What lies there by now, and since when it has been seen. */
  present?: Element
  since: number
}

const controlAt = (x: number, y: number) => document.elementFromPoint(x, y)?.closest(CONTROL) ?? undefined

/** Draws nothing. */
export default defineComponent(() => {
  let last: Tap | undefined
  /** The press under way is the second of a double tap. */
  let isSecond = false
  let isLookDue = false

  function look() {
    if (!last) return
    const present = controlAt(last.x, last.y)
    if (present !== last.present) Object.assign(last, { present, since: performance.now() })
  }

  /** A change is seen once it is drawn. */
  function lookSoon() {
    if (!last || isLookDue) return
    isLookDue = true
    requestAnimationFrame(() => {
      isLookDue = false
      look()
    })
  }

  /** Goes by when the finger came down, however late a busy phone tells. */
  function followsTooSoon({ clientX, clientY, timeStamp }: MouseEvent) {
    look()
    if (!last || last.present === last.control) return false
    if (Math.hypot(clientX - last.x, clientY - last.y) > FINGER_PX) return false
    const ownRest = last.present?.closest<HTMLElement>('[data-rest-ms]')?.dataset.restMs
    return timeStamp - last.since < Number(ownRest ?? REST_MS)
  }

  function press(event: PointerEvent) {
    if (!event.isPrimary) return
    isSecond = followsTooSoon(event)
    if (isSecond) return
    const { clientX: x, clientY: y } = event
    const control = controlAt(x, y)
    // Who goes back several pages taps in one place on purpose.
    last = control?.matches('[data-goes-back]') ? undefined : { x, y, control, present: control, since: 0 }
  }

  /** The spot may also have changed under the finger. The focus stays where it is, and so does the keyboard. */
  function focus(event: MouseEvent) {
    isSecond ||= followsTooSoon(event)
    if (isSecond) event.preventDefault()
  }

  /** Keys and screen readers click without a press, which `detail` counts. */
  function click(event: MouseEvent) {
    if (!isSecond || event.detail === 0) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  useMutationObserver(document.body, lookSoon, { childList: true, subtree: true })
  useEventListener('transitionend', lookSoon, { passive: true })
  useEventListener('pointerdown', press, { capture: true, passive: true })
  useEventListener('mousedown', focus, { capture: true })
  useEventListener('click', click, { capture: true })
  // The finger, or the wheel, is scrolling.
  useEventListener(['pointercancel', 'wheel'], () => (last = undefined), { capture: true, passive: true })

  return () => null
})
