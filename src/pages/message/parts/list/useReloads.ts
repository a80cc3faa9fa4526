import { useDelay } from '@/composables/useDelay'
import { onPullDownRefresh, onShow } from '@/platform/pages'

/** Lets the server hear what was read in the chat that has just closed. */
const RETURN_DELAY_MS = 300

/** Loads now, at a pull-down, and each time the user comes back to the page. */
export function useReloads(load: () => Promise<unknown>) {
  const after = useDelay()
  let hasShownOnce = false

  onShow(() => {
    if (hasShownOnce) after(RETURN_DELAY_MS, load)
    hasShownOnce = true
  })
  onPullDownRefresh(load)
  void load()
}
