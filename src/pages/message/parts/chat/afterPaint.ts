/** Runs `work` once the next frame is on the screen; the result calls it off. */
export function afterPaint(work: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  // A timer set in a frame runs once that frame is painted.
  const frame = requestAnimationFrame(() => (timer = setTimeout(work)))
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}
