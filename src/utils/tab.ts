import { navigateBack, navigateTo, redirectTo, reLaunch, switchTab } from '@/platform/pages'
import { guardPage } from './permission'

const guarded = (navigate: typeof navigateTo) => (url: string) => guardPage(url) && navigate(url)

/**
 * The navigations for a user's tap, carried by every page as `$tab`. A closed page only shows a toast and
 * gives false, where a raw navigation would also close the page that asked.
 */
export const tab = {
  navigateTo: guarded(navigateTo),
  redirectTo: guarded(redirectTo),
  reLaunch: guarded(reLaunch),
  switchTab: guarded(switchTab),
  navigateBack: () => navigateBack(),
}
