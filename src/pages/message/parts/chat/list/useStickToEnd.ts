import { watch, type Ref } from 'vue'

/** Offsets are fractional, heights are not. */
const AT_END_PX = 2

/**
 * Holds a scrolling box at its end until the user moves it away, whatever grows or shrinks: the content,
 * the composer, the window. It acts between layout and paint, so the box is never seen anywhere else.
 */
export function useStickToEnd(box: Readonly<Ref<HTMLElement | null>>) {
  let isStuck = true
  let lastTop = 0
  /** What rounding has left of the last move; it would add up over a page of blocks. */
  let owed = 0
  /** The height of a box that stays where it is for now. */
  let heldHeight = 0

  function follow() {
    if (!isStuck || !box.value?.clientHeight || box.value.clientHeight === heldHeight) return
    box.value.scrollTop = box.value.scrollHeight
    lastTop = box.value.scrollTop
  }

  watch(
    box,
    (element, _, onCleanup) => {
      if (!element) return
      const observer = new ResizeObserver(follow)
      for (const part of [element, ...element.children]) observer.observe(part, { box: 'border-box' })
      onCleanup(() => observer.disconnect())
    },
    { flush: 'sync' },
  )

  return {
    /** For every scroll event. Gives the distance to the end. */
    measure(): number {
      if (!box.value) return 0
      const { scrollTop, scrollHeight, clientHeight } = box.value
      const distance = scrollHeight - scrollTop - clientHeight
      // The event of our own scroll may come after more has arrived, so only a move upwards lets go.
      isStuck = distance <= AT_END_PX || (isStuck && scrollTop >= lastTop)
      lastTop = scrollTop
      return isStuck ? 0 : distance
    },
    /** Whatever arrives does not move the box meanwhile. A keyboard that lifts its lower edge does. */
    holdStill(isStill: boolean) {
      heldHeight = isStill ? (box.value?.clientHeight ?? 0) : 0
      // Once a keyboard has gone, the browser goes on making up for the room that it took, as far as new rows let it.
      box.value?.style.setProperty('overflow-anchor', isStill && isStuck ? 'none' : null)
      follow()
    },
    stick() {
      if (isStuck) return
      isStuck = true
      follow()
    },
    moveBy(pixels: number) {
      isStuck = false
      owed += pixels
      // Setting the offset, even to what it is, would stop a fling.
      if (!box.value || Math.abs(owed) < 0.5) return
      const wanted = box.value.scrollTop + owed
      box.value.scrollTop = wanted
      owed = (wanted - box.value.scrollTop) % 1
    },
  }
}
