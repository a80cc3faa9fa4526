/*
 * Drives real navigations through the guard and compares the page stack that results. Importing
 * the guard is enough to install its interceptor and back filter. Each test starts signed in, with
 * DETAIL on top of ORDERS, and then changes the token or the rights. Time is faked because a
 * refusal closes pages only after a delay.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pageTable } from './pageTable'
import { guardCurrentPage } from './permission'
import { currentToast } from './platform/feedback/notices'
import { getCurrentPages, navigateBack, navigateTo, registerPages, reLaunch } from './platform/pages'
import { removeToken, setToken } from './utils/auth'
import { setPermissionSource } from './utils/permission'
import { guardErpAccess } from './utils/permission/erp'
import { tab } from './utils/tab'

const [ORDERS, DETAIL, MINE] = ['/pages/order/index', '/pages/order/orderDetail', '/pages/mine/index']
const [HELP, FLEET, LOGIN] = ['/pages/mine/help/index', '/pages/mine/car/manage', '/pages/login'] as const

/**
 * Each route loads an empty component, so only paths and rights matter here.
 */
const loaders = [...pageTable.routes.keys()].map((path) => [path, async () => ({ default: {} })])
registerPages({ ...pageTable, loaders: Object.fromEntries(loaders), translate: String })

/**
 * Changing the rights moves no page by itself; a navigation or `guardCurrentPage` has to follow.
 */
const grant = (permissions: string[], roles: string[] = []) =>
  setPermissionSource(() => ({ permissions, roles, menuIds: [] }))

async function stackAfter(milliseconds: number) {
  // Advancing by 0 still lets pending promises run, which a relaunch that nobody awaited needs.
  await vi.advanceTimersByTimeAsync(milliseconds)
  return getCurrentPages().map(({ path }) => path)
}

beforeEach(async () => {
  vi.useFakeTimers()
  // The token and rights come before the first navigation, or the interceptor would divert it.
  setToken('token')
  grant(['system:order:query'])
  await reLaunch(ORDERS)
  await navigateTo(DETAIL)
})

// Timers left over from a toast or a closing page run out here, not in the next test.
afterEach(() => vi.runAllTimers().useRealTimers())

test('signed out, only the public pages open', async () => {
  removeToken()
  expect(await navigateTo(HELP)).toBe('refused')
  expect(await navigateTo('/pages/register')).toBe('done')
  // Refusing HELP relaunched the login page, and the register page then opened on top of it.
  expect(await stackAfter(0)).toEqual([LOGIN, '/pages/register'])
  expect(guardCurrentPage()).toBe(true)
})

test.each([
  [['system:order:query'], ORDERS],
  [[], MINE],
])('signed in with %j, the login page leads to %s', async (permissions, home) => {
  grant(permissions)
  // The query must not hide that this is the login page.
  await navigateTo(`${LOGIN}?from=push`)
  expect(await stackAfter(0)).toEqual([home])
})

test('a refused raw navigation closes the page that asked', async () => {
  await navigateTo(FLEET)
  expect(currentToast.value?.text).toBe('暂无页面访问权限')
  // The page that asked closes after 200 ms: it is still there at 199 and gone one later.
  expect(await stackAfter(199)).toEqual([ORDERS, DETAIL])
  expect(await stackAfter(1)).toEqual([ORDERS])
  await navigateTo(FLEET)
  // ORDERS was the last page left, so with nothing below it the user lands on MINE.
  expect(await stackAfter(200)).toEqual([MINE])
})

test('a refusal through the tab helpers only toasts', async () => {
  expect(tab.navigateTo(FLEET)).toBe(false)
  expect(currentToast.value?.text).toBe('暂无页面访问权限')
  expect(await stackAfter(1000)).toEqual([ORDERS, DETAIL])
})

test('lost rights close the page on screen and the forbidden ones below it', async () => {
  grant([])
  expect(guardCurrentPage()).toBe(false)
  expect(await stackAfter(200)).toEqual([MINE])
})

test('going back skips the pages that have been closed to the user', async () => {
  await reLaunch(MINE)
  await navigateTo(DETAIL)
  await navigateTo(HELP)
  grant([])
  await navigateBack()
  // DETAIL lies between HELP and MINE, but its right is gone by now, so one step back passes over
  // it.
  expect(await stackAfter(0)).toEqual([MINE])
})

test('an administrator role opens an ERP page, but its own check sends the user back', async () => {
  grant([], ['admin'])
  expect(await navigateTo('/pages/erp/index')).toBe('done')
  // The order counts: the empty list passes first, then the named permission fails and starts the
  // return.
  expect([guardErpAccess([]), guardErpAccess('erp:product:query')]).toEqual([true, false])
  expect(currentToast.value?.text).toBe('暂无ERP权限')
  expect(await stackAfter(250)).toEqual([ORDERS, DETAIL])
})
