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
 * Mirrors the stack in the browser: the address names the top page, and there is one history entry for each
 * thing that back would close. Any other entry, typed or left from before a reload, is a new launch.
 */
export function mirrorHistory(launch: (url: string) => Promise<void>) {
  let launchId = Math.random()
  let depth = 0
  /** Off while the browser is travelling or the stack is catching up with it. */
  let isInStep = true
  let isOwnTravel = false

  function sync() {
    const top = getTopPage()
    if (!top || !isInStep) return
    const address = `#${top.url}`
    while (depth < backDepth.value) history.pushState({ launchId, depth: ++depth }, '', address)
    history.replaceState({ launchId, depth }, '', address)
    if (depth === backDepth.value) return
    isInStep = false
    isOwnTravel = true
    history.go(backDepth.value - depth)
  }

  async function follow(state: HistoryState | null) {
    const wasOwnTravel = isOwnTravel
    isOwnTravel = false
    if (state?.launchId !== launchId) {
      launchId = Math.random()
      depth = 0
      return launch(readAddress())
    }
    const steps = wasOwnTravel ? 0 : depth - state.depth
    depth = state.depth
    for (let step = 0; step < steps && goBack(); step++) await whenNavigationsSettle()
  }

  let travels = Promise.resolve()
  window.addEventListener('popstate', ({ state }) => {
    isInStep = false
    const travel = (travels = travels
      .then(() => follow(state))
      .then(whenNavigationsSettle)
      .then(() => {
        isInStep = travel === travels
        sync()
      }))
  })
  history.scrollRestoration = 'manual'
  watch([getTopPage, backDepth], sync)
}
