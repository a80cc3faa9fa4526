import { watch, type Ref } from 'vue'

/** Offsets are fractional, heights are not. */
const AT_END_PX = 2

const topOf = (element: Element) => element.getBoundingClientRect().top

/**
 * Holds a scrolling box at its end until the user moves it away, whatever grows or shrinks: the content,
 * the composer, the window. It acts between layout and paint, so the box is never seen anywhere else.
 */
export function useStickToEnd(box: Readonly<Ref<HTMLElement | null>>) {
  let isStuck = true
  let lastTop = 0
  /** What rounding has left of the last move; it would add up over a page of blocks. */
  let owed = 0
  /** What stays where it is for now, and the height that the box had then. */
  let held: { element: Element; top: number; height: number } | null = null
  const movedBy = () => (held?.element.isConnected ? topOf(held.element) - held.top : 0)

  function follow() {
    if (!box.value?.clientHeight) return
    if (held && (!isStuck || box.value.clientHeight === held.height)) box.value.scrollTop += movedBy()
    else if (isStuck) box.value.scrollTop = box.value.scrollHeight
    else return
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
    follow,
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
    /** Whatever comes or goes does not move the element meanwhile. A keyboard that lifts the lower edge of the box does. */
    holdStill(element: Element | null) {
      held = element && { element, top: topOf(element), height: box.value?.clientHeight ?? 0 }
      // The browser would hold another row, and go on making up for the room that a keyboard took.
      box.value?.style.setProperty('overflow-anchor', held ? 'none' : null)
      follow()
    },
    isHeldStill: () => held !== null && Math.abs(movedBy()) < 1,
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
