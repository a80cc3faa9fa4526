/*
 * Turns touches on the target into a pull and lets it go as a refresh. A touch start sets
 * `origin`, moves turn the finger's travel from there into `progress`, and the release tests that
 * before it awaits `refresh`. While `origin` is undefined, moves change nothing.
 */
import { shallowRef, watch, type Ref } from 'vue'

/**
 * With the resistance, 128 px of travel give a progress of 1 (128 * 0.5 / 64); from 192 px on it
 * stays at 96 / 64 = 1.5.
 */
const TRIGGER_DISTANCE = 64
const MAX_DISTANCE = 96
const RESISTANCE = 0.5

function isScrolled(element: Element | null): boolean {
  return element !== null && (element.scrollTop > 0 || isScrolled(element.parentElement))
}

/** Pulling `target` down from the very top runs `refresh`; draw the result with `PullIndicator`. */
export function usePullDown(target: Readonly<Ref<HTMLElement | null>>, refresh: () => unknown) {
  /** 1 is far enough to refresh. */
  const progress = shallowRef(0)
  const isRefreshing = shallowRef(false)
  let origin: Touch | undefined

  function start(event: TouchEvent) {
    origin = isRefreshing.value || isScrolled(event.target as Element) ? undefined : event.touches[0]
  }

  function move({ touches: [touch] }: TouchEvent) {
    if (!origin || !touch) return
    const down = touch.clientY - origin.clientY
    // Judged only until the pull begins: 10 px down and 30 across gives the touch up, but later
    // sideways drift does not.
    const isOtherGesture = progress.value === 0 && down < Math.abs(touch.clientX - origin.clientX)
    if (isOtherGesture) origin = undefined
    else progress.value = Math.max(0, Math.min(down * RESISTANCE, MAX_DISTANCE)) / TRIGGER_DISTANCE
  }

  function cancel() {
    origin = undefined
    progress.value = 0
  }

  async function end() {
    // Read before `cancel` sets it back to 0.
    const isFarEnough = progress.value >= 1
    cancel()
    if (!isFarEnough) return
    isRefreshing.value = true
    try {
      await refresh()
    } finally {
      isRefreshing.value = false
    }
  }

  watch(
    target,
    (element, _, onCleanup) => {
      const listening = new AbortController()
      const options = { passive: true, signal: listening.signal }
      element?.addEventListener('touchstart', start, options)
      element?.addEventListener('touchmove', move, options)
      element?.addEventListener('touchend', () => void end(), options)
      element?.addEventListener('touchcancel', cancel, options)
      onCleanup(() => listening.abort())
    },
    { immediate: true },
  )

  return { progress, isRefreshing }
}
