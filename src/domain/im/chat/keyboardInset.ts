/** Android is assumed to shrink the window by at least this many pixels when the keyboard opens. */
const ANDROID_KEYBOARD_FIXED_HEIGHT = 300
/** With three buttons; the bar for gestures is lower. */
const ANDROID_NAVIGATION_BAR_HEIGHT = 48

export interface WindowHeights {
  keyboard: number
  /** The window before the keyboard came, the window now, and the part of it that can be seen. */
  base: number
  window: number
  viewport: number
}

/** How far the composer has to rise: by what the keyboard takes beyond the room that the window has made. */
export function getAndroidKeyboardInset({ keyboard, base, window, viewport }: WindowHeights): number {
  if (!(keyboard > 0)) return 0
  const made = base - window
  // A web view older than 140 ends above the navigation bar, which the keyboard's height includes.
  const isBarAlone = made > 0 && keyboard - made <= ANDROID_NAVIGATION_BAR_HEIGHT
  const taken = Math.max(isBarAlone ? made : keyboard, viewport > 0 ? base - viewport : 0)
  return Math.max(Math.round(taken - Math.max(ANDROID_KEYBOARD_FIXED_HEIGHT, made)), 0)
}
