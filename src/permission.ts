import { LOGIN_PAGE } from '@/domain/permission/pages'
import { addBackFilter, addInterceptor, reLaunch } from '@/platform/pages'
import { getToken } from '@/utils/auth'
import {
  canAccessPage,
  fromOutside,
  getCurrentRouteUrl,
  getDefaultHomePage,
  guardPage,
  isPublicPage,
  normalizePath,
  type GuardPageOptions,
} from '@/utils/permission'

/** Where the user belongs instead: signed out on the public pages, signed in anywhere but the login page. */
function detourFrom(url: string): string | undefined {
  if (!getToken()) return isPublicPage(url) ? undefined : LOGIN_PAGE
  return normalizePath(url) === LOGIN_PAGE ? getDefaultHomePage() : undefined
}

function admit(url: string, options?: GuardPageOptions): boolean {
  const detour = detourFrom(url)
  if (!detour) return guardPage(url, { redirect: true, ...options })
  void reLaunch(detour)
  return false
}

/** Whether the page on screen may stay, now that the session or the rights have changed; if not, leaves it. */
export function guardCurrentPage(options?: GuardPageOptions): boolean {
  const url = getCurrentRouteUrl()
  return !url || admit(url, options)
}

addInterceptor(({ kind, url }) => {
  // A launch is a relaunch, and no screen opens these pages with one.
  const entrance = kind === 'reLaunch' ? fromOutside(url) : url
  if (entrance === url) return admit(url)
  void reLaunch(entrance)
  return false
})

// A page lower in the stack was admitted under the rights of its time.
addBackFilter((url) => !detourFrom(url) && canAccessPage(url))
