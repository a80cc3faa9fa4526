/** A browser only gives away the part of the keyboard that lies over the window. */
export function watchBrowserKeyboard(listener: (height: number) => void) {
  const viewport = window.visualViewport
  viewport?.addEventListener('resize', () =>
    listener(Math.max(Math.round(window.innerHeight - viewport.height * viewport.scale), 0)),
  )
}
