import type { PickedPlace } from '@/domain/geo/place'
import { MINE_PAGE } from '@/domain/permission/pages'
import type { RouteUrl } from '@/pageTable'
import {
  getCurrentPages,
  hasRoute,
  navigateBack,
  navigateForResult,
  navigateTo,
  redirectTo,
  reLaunch,
  switchTab,
  usePage,
} from '@/platform/pages'
import { guardPage } from './permission'

/** The door for an address that the code did not write: one from a query, the storage or the server. */
export const isRouteUrl = (url: unknown): url is RouteUrl => typeof url === 'string' && hasRoute(url)

/** The pages that hand something back to their opener. */
interface PageResults {
  '/pages/common/chooseLocation': PickedPlace
}

const guarded = (navigate: typeof navigateTo) => (url: RouteUrl) => guardPage(url) && navigate(url)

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
  /** Resolves when the page has closed; undefined when it was left without a result, or never opened. */
  openForResult: async <Path extends keyof PageResults>(url: Path | `${Path}?${string}`) =>
    (guardPage(url) ? await navigateForResult(url) : undefined) as PageResults[Path] | undefined,
}

/** Goes back one page, or to the user's own page when none lies below. */
export const leavePage = () => (getCurrentPages().length > 1 ? navigateBack() : reLaunch(MINE_PAGE))

/** The other end of `openForResult`: gives the function that leaves the page with its result. */
export function useLeaveWith<Path extends keyof PageResults>() {
  const page = usePage()
  return (result: PageResults[Path]) => {
    page.result = result
    return leavePage()
  }
}
