import { watch } from 'vue'
import { isNative, platformName } from '../runtime'
import { hideLaunchScreen, onAppHide, onAppShow, watchSystem } from '../system'
import { goBack } from './back'
import { watchEdgeSwipe } from './gestures'
import { mirrorHistory, readAddress } from './history'
import { openEntryPage, reLaunch } from './navigation'
import { getTopPage, syncTopPageVisibility } from './stack'
import { getEntryRoute } from './table'

const launchAddress = readAddress()

/** The route that the app was opened into. */
export const getLaunchUrl = () => launchAddress || getEntryRoute()

/** An address passes the interceptors like any relaunch; whoever refuses it chooses where to go instead. */
async function launch(url: string) {
  const isRoot = url === '' || url === '/'
  if (isRoot || ((await reLaunch(url)) === 'failed' && !getTopPage())) await openEntryPage()
}

const LOWEST_KEYBOARD = 100

/**
 * The window shrinks above the keyboard, which can leave the field being typed in out of sight. Closed with the back
 * gesture, the keyboard leaves the focus behind, though nobody is typing any more.
 */
function followKeyboard(viewport: VisualViewport) {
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

export function startPages() {
  mirrorHistory(launch)
  if (window.visualViewport) followKeyboard(window.visualViewport)
  onAppShow(syncTopPageVisibility)
  onAppHide(syncTopPageVisibility)
  watch(getTopPage, hideLaunchScreen, { once: true, flush: 'post' })
  if (isNative && platformName === 'ios') watchEdgeSwipe(goBack)
  void watchSystem(goBack)
  void launch(launchAddress)
}
