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

export function startPages() {
  mirrorHistory(launch)
  onAppShow(syncTopPageVisibility)
  onAppHide(syncTopPageVisibility)
  watch(getTopPage, hideLaunchScreen, { once: true, flush: 'post' })
  if (isNative && platformName === 'ios') watchEdgeSwipe(goBack)
  void watchSystem(goBack)
  void launch(launchAddress)
}
