import { watch } from 'vue'
import { isPageBlocked, onShow, usePage } from '@/platform/pages'
import { useDelay } from './useDelay'
import { useLatest } from './useLatest'

/** A page that was opened or read again since is still true enough. */
const FRESH_MS = 30_000
/** A phone is often awake before its network. Each further try waits twice as long. */
const RETRY_MS = 3000

/**
 * Has what a page shows read again in its place when the page is seen again. Under another page, a sheet, a question or a
 * loading mask nothing may change, so the read waits until that has gone. `readAgain` shows its reply only if it still
 * `mayShow`, and gives whether it did; if not, it is asked again.
 */
export function onSeenAgain(readAgain: (mayShow: () => boolean) => Promise<boolean>) {
  const { isVisible } = usePage()
  const latest = useLatest()
  const after = useDelay()
  let readAt = Date.now()
  let isDue = false

  async function catchUp(pause = RETRY_MS) {
    if (!isDue) return
    const mayShow = latest.take()
    if (await readAgain(mayShow)) {
      isDue = false
      readAt = Date.now()
    }
    // A later try has its own turn.
    else if (mayShow()) after(pause, () => mayShow() && catchUp(2 * pause))
  }

  onShow(() => void (isDue ||= Date.now() - readAt > FRESH_MS))
  watch(
    () => isVisible.value && !isPageBlocked(),
    (mayChange) => (mayChange ? void catchUp() : latest.cancel()),
  )
}
