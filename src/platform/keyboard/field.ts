const LOWEST_KEYBOARD = 100

/**
 * The window shrinks above the keyboard, which can leave the field being typed in out of sight. Closed with the back
 * gesture, the keyboard leaves the focus behind, though nobody is typing any more.
 */
export function keepFieldInSight() {
  const viewport = window.visualViewport
  if (!viewport) return
  let fullHeight = viewport.height
  let isUp = false
  viewport.addEventListener('resize', () => {
    const wasUp = isUp
    fullHeight = Math.max(fullHeight, viewport.height)
    isUp = fullHeight - viewport.height > LOWEST_KEYBOARD
    const field = document.activeElement
    if (!(field instanceof HTMLElement && field.matches('input, textarea'))) return
    if (wasUp && !isUp) field.blur()
    else field.scrollIntoView({ block: 'nearest' })
  })
}
