import { MINE_PAGE } from '@/domain/permission/pages'
import type { RouteUrl } from '@/pageTable'
import {
  getCurrentPages,
  hasRoute,
  navigateBack,
  navigateTo,
  redirectTo,
  reLaunch,
  switchTab,
} from '@/platform/pages'
import { guardPage } from './permission'

/** The door for an address that the code did not write: one from a query, the storage or the server. */
export const isRouteUrl = (url: unknown): url is RouteUrl => typeof url === 'string' && hasRoute(url)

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
}

/** Goes back one page, or to the user's own page when none lies below. */
export const leavePage = () => (getCurrentPages().length > 1 ? navigateBack() : reLaunch(MINE_PAGE))
