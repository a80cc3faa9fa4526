const BOTTOM_DISTANCE = 160
const EDGE_WIDTH = 20
const SWIPE_DISTANCE = 80

/** A scroll listener that calls `reached` once each time the end of the content comes near. */
export function watchBottom(reached: () => unknown) {
  let reportedHeight = 0
  return (event: Event) => {
    const { scrollHeight, scrollTop, clientHeight } = event.target as HTMLElement
    const isNear = scrollHeight - scrollTop - clientHeight <= BOTTOM_DISTANCE
    if (isNear && scrollHeight !== reportedHeight) reached()
    reportedHeight = isNear ? scrollHeight : 0
  }
}

/** An iPhone has no back button: a swipe from the left edge stands for it. */
export function watchEdgeSwipe(swiped: () => void) {
  let origin: Touch | undefined
  window.addEventListener('touchstart', ({ touches: [touch] }) => (origin = touch), { passive: true })
  window.addEventListener('touchend', ({ changedTouches: [touch] }) => {
    if (!origin || !touch || origin.clientX > EDGE_WIDTH) return
    const across = touch.clientX - origin.clientX
    if (across > SWIPE_DISTANCE && across > 2 * Math.abs(touch.clientY - origin.clientY)) swiped()
  })
}
