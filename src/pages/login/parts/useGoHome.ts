import { usePage, whenNavigationsSettle } from '@/platform/pages'
import { getDefaultHomePage } from '@/utils/permission'
import { tab } from '@/utils/tab'

/** Resolves with whether the home page was opened. */
export function useGoHome() {
  const { isVisible } = usePage()
  return async () => {
    // A late answer must not wipe a page that was opened meanwhile, say by a push.
    await whenNavigationsSettle()
    return isVisible.value && (await tab.reLaunch(getDefaultHomePage())) === 'done'
  }
}
