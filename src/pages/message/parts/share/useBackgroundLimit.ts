import { onWatcherCleanup, watch, type Ref } from 'vue'
import { onShow, usePage, whenNavigationsSettle } from '@/platform/pages'
import { leavePage } from '@/utils/tab'

const LIMIT_MS = 10_000

/** Ends a share that has run unseen for ten seconds. Its page leaves only when it is next shown. */
export function useBackgroundLimit(isSharing: Readonly<Ref<boolean>>, end: () => void) {
  const { isVisible } = usePage()
  let deadline = Infinity

  watch(
    () => isSharing.value && !isVisible.value,
    (runsUnseen) => {
      if (!runsUnseen) return
      deadline = Date.now() + LIMIT_MS
      const timer = setTimeout(end, LIMIT_MS)
      onWatcherCleanup(() => clearTimeout(timer))
    },
    { flush: 'sync' },
  )

  onShow(async () => {
    // Back in time, the share goes on. The clock decides, since a phone may have frozen the timer with the app.
    if (isSharing.value && Date.now() < deadline) deadline = Infinity
    if (deadline === Infinity) return
    end()
    // A tapped notification wakes the app and opens its page: going back now would close that one.
    await whenNavigationsSettle()
    if (isVisible.value) void leavePage()
  })
}
