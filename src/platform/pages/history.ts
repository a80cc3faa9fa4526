import { watch } from 'vue'
import { backDepth, goBack } from './back'
import { whenNavigationsSettle } from './navigation'
import { getTopPage } from './stack'

/** Entries of an earlier launch belong to pages that no longer live. */
interface HistoryState {
  launchId: number
  depth: number
}

export const readAddress = () => location.hash.slice(1)

/**
 * Mirrors the stack in the browser: the address names the top page, and there is at least one history entry
 * for each thing that back would close. Any other entry, typed or left from before a reload, is a new launch.
 *
 * When the app closes something itself, the entry stays and serves the next thing to open. Travelling back to
 * drop it would mean waiting for an event that browsers do not always send: the user's own back, an embedded
 * page's entries and the limit on the history's length each swallow it.
 */
export function mirrorHistory(launch: (url: string) => Promise<void>) {
  let launchId = Math.random()
  let depth = 0
  /** The user's travels that the stack has yet to catch up with. */
  let travels = Promise.resolve()
  let travelCount = 0

  function sync() {
    const top = getTopPage()
    if (!top || travelCount > 0) return
    const address = `#${top.url}`
    while (depth < backDepth.value) history.pushState({ launchId, depth: ++depth }, '', address)
    history.replaceState({ launchId, depth }, '', address)
  }

  async function closeTopmost(count: number) {
    // With nothing left to close, back means leaving, past the spare entries.
    if (count > 0 && backDepth.value === 0) history.go(-depth - 1)
    for (let closed = 0; closed < count && goBack(); closed++) await whenNavigationsSettle()
  }

  function follow(catchUp: () => Promise<void>) {
    travelCount++
    travels = travels
      .then(catchUp)
      .then(whenNavigationsSettle)
      .finally(() => {
        travelCount--
        sync()
      })
      .catch((error: unknown) => reportError(error))
  }

  window.addEventListener('popstate', ({ state }: { state: HistoryState | null }) => {
    if (state?.launchId === launchId) {
      const steps = depth - state.depth
      depth = state.depth
      follow(() => closeTopmost(steps))
    } else {
      const address = readAddress()
      launchId = Math.random()
      depth = 0
      follow(() => launch(address))
    }
  })
  history.scrollRestoration = 'manual'
  watch([getTopPage, backDepth], sync)
}
