/*
 * Runs the push modules against fake push services, a fake server and a fake clock. startPhone
 * builds a fresh process: it resets the modules, sets up the device that the mocks read, registers
 * the pages, signs in if asked and then starts push. Tests feed tokens and taps through the
 * listeners that the started service received, and read the outcome from the page stack, the
 * storage keys and the recorded calls. Time moves only through pass, so a promise that waits on a
 * timer needs a pass beside it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { PushListeners, PushService } from '@/platform/push'
import type { SentCall } from '@/testing/fakeServer'
// Each test imports afresh; this compiles the modules before the first one's time runs.
import '.'

/**
 * Hoisted because the vi.mock factories are lifted above the imports and must find this object.
 * startPhone changes its fields for each test.
 */
const device = vi.hoisted(() => ({ platformName: 'android', side: {} }))
vi.mock('@/platform/push', () => ({ getPushSide: async () => device.side }))
vi.mock('@/platform/runtime', async (original) => ({
  ...(await original<object>()),
  // A getter is read at each use, so a phone set up later is seen even if the factory does not run
  // again.
  get platformName() {
    return device.platformName
  },
}))

const [LOGIN, ORDERS, DETAIL] = ['/pages/login', '/pages/order/index', '/pages/order/orderDetail']
const HOUR = 3_600_000
/**
 * Even with 0 it runs the timers that are due and lets settled promises go on.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** A new process on a phone whose services hand out `tokens`; one without an entry does not start. */
async function startPhone({
  tokens = { fcm: 'fcm-1' } as { fcm?: string; system?: string },
  platformName = 'android',
  signedIn = true,
  answer = undefined as ((call: SentCall) => unknown) | undefined,
} = {}) {
  // The lock, the tap session, the current token and the started flag live in module variables;
  // without the reset they would leak from one test into the next.
  vi.resetModules()
  let listeners: PushListeners | undefined
  const service = (name: keyof typeof tokens): PushService => ({
    async start(given) {
      // Only a missing entry keeps the service from starting. An empty string lets it start but
      // never gives a token, since the channel drops empty ones.
      if (tokens[name] === undefined) throw new Error('not configured')
      listeners = given
    },
    requestToken: async () => listeners?.onToken(tokens[name] ?? ''),
  })
  device.platformName = platformName
  device.side = {
    fcm: service('fcm'),
    system: service('system'),
    requestNotificationPermission: async () => true,
  }

  // These imports come after the reset, so that the test holds the same fresh instances that push
  // works with.
  const { push } = await import('.')
  const pages = await import('@/platform/pages')
  const { storage } = await import('@/platform/storage')
  const { pageTable } = await import('@/pageTable')
  const auth = await import('@/utils/auth')
  const { setPermissionSource } = await import('@/utils/permission')
  const calls = (await import('@/testing/fakeServer')).fakeServer(answer)
  await import('@/permission')

  // All routes share this one loader, so a test can make the next page fail by rejecting it once.
  const loadPage = vi.fn(async () => ({ default: {} }))
  const loaders = Object.fromEntries([...pageTable.routes.keys()].map((path) => [path, loadPage]))
  pages.registerPages({ ...pageTable, loaders, translate: String })
  // The permission source returns this very object, so a later change of userId is seen at once. 0
  // stands for an id that is not known yet.
  const user = { userId: 0, roles: [], permissions: ['system:order:query'], menuIds: [] }
  setPermissionSource(() => user)
  async function signIn() {
    auth.setToken({ token: 'access', tenantId: 7 })
    user.userId = 4
    await pages.reLaunch(ORDERS)
  }
  // Signing in comes before initPush, so the first token already finds a session and is bound
  // during the start.
  if (signedIn) await signIn()
  await push.initPush()
  // Lets the flush that initPush delays by 300 ms run now, so that it cannot take a tap stored
  // later in the test.
  await pass(300)

  return {
    push,
    calls,
    user,
    signIn,
    auth,
    loadPage,
    back: pages.navigateBack,
    urls: () => pages.getCurrentPages().map(({ url }) => url),
    pendingKeys: () => storage.keys().filter((key) => key.startsWith('app_push_pending')),
    newToken: (token: string) => listeners?.onToken(token),
    async tap(payload: object) {
      listeners?.onTap({ payload: { type: 'order', ...payload } })
      await pass()
    },
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
})
// Drops what a test leaves waiting, such as the unlock after a navigation, before the real clock
// returns.
afterEach(() => vi.clearAllTimers().useRealTimers())

describe('binding', () => {
  test('an unchanged binding is not sent twice; a new token, user or sign-in is', async () => {
    const { push, calls, user, newToken } = await startPhone()
    expect(calls).toMatchObject([
      {
        line: 'POST /app/push/bind-device',
        headers: { 'tenant-id': '7', Authorization: 'Bearer access' },
        body: { clientId: 'fcm-1', pushToken: 'fcm-1', pushChannel: 'fcm', appVersion: '1.0.4(104)' },
      },
    ])
    await push.initPush()
    expect(await push.bindPushDevice()).toEqual({ skipped: true })
    expect(calls).toHaveLength(1)

    newToken('fcm-2')
    await pass()
    expect(calls[1]?.body).toMatchObject({ pushToken: 'fcm-2' })
    user.userId = 5
    // Both calls start before either is answered, yet the count rises only from 2 to 3: they lead
    // to a single request.
    await Promise.all([push.bindPushDevice(), push.bindPushDevice()])
    expect(calls).toHaveLength(3)
    // Neither token nor user changes here; the unbinding alone makes the next binding go out
    // again.
    await push.unbindPushDevice()
    await push.bindPushDevice()
    expect(calls.slice(3).map(({ line }) => line)).toEqual([
      'POST /app/push/unbind-device',
      'POST /app/push/bind-device',
    ])
  })

  test('when Firebase does not start, the device is bound under the service that did', async () => {
    const { calls } = await startPhone({ tokens: { system: 'system-1' } })
    expect(calls).toMatchObject([{ body: { pushChannel: 'unipush', pushToken: 'system-1' } }])
  })

  // An empty Firebase token is waited for until the 10 seconds are over. The other service is not
  // waited for, so its empty token fails at once, as does a phone on which nothing started.
  test.each([
    [{ fcm: '' }, 'FCM token empty'],
    [{ system: '' }, 'clientId empty'],
    [{}, 'clientId empty'],
  ])('with the tokens %j nothing is sent', async (tokens, reason) => {
    const { push, calls } = await startPhone({ tokens })
    // The binding and the clock must run side by side: awaited alone, the binding would never see
    // its deadline come.
    await Promise.all([expect(push.bindPushDevice()).rejects.toBe(reason), pass(10_000)])
    expect(calls).toEqual([])
  })

  // The first request is the binding made during the start. Only if its reply counts as a success
  // is the second binding skipped, which leaves 1 request; the code may be the text '200', but a
  // missing code or status 201 counts as a failure.
  test.each([
    [200, { code: '200' }, 1],
    [200, { code: 500 }, 2],
    [200, {}, 2],
    [201, { code: 0 }, 2],
  ])('after status %i with %j, two bindings make %i requests', async (status, body, count) => {
    const { push, calls } = await startPhone({ answer: () => Response.json(body, { status }) })
    await push.bindPushDevice().catch((reply: unknown) => expect(reply).toEqual(body))
    expect(calls).toHaveLength(count)
  })

  test('a lapsed session is renewed, so that the phone does not stay without pushes', async () => {
    const renewed = { code: 0, data: { accessToken: 'renewed' } }
    const isLapsed = ({ headers }: SentCall) => headers.Authorization === 'Bearer lapsed'
    const answer = (call: SentCall) => (isLapsed(call) ? { code: 401 } : renewed)
    // Without a session the start binds nothing, so the first recorded call is the one with the
    // lapsed token.
    const { push, calls, auth } = await startPhone({ signedIn: false, answer })
    auth.setToken({ token: 'lapsed', refreshToken: 'r' })
    await push.bindPushDevice()
    expect(calls.map(({ line, headers }) => [line, headers.Authorization])).toEqual([
      ['POST /app/push/bind-device', 'Bearer lapsed'],
      ['POST /system/auth/refresh-token?refreshToken=r', undefined],
      ['POST /app/push/bind-device', 'Bearer renewed'],
    ])
  })

  test('a binding that raced with a logout does not suppress the next one', async () => {
    const slow = () => new Promise((resolve) => setTimeout(resolve, 1000, { code: 0 }))
    // Only a request with a body is slow. The binding from the start therefore gets its answer
    // after the unbinding has already got its own.
    const { push, calls } = await startPhone({ answer: ({ body }) => (body ? slow() : { code: 0 }) })
    await push.unbindPushDevice()
    // The late answer arrives here. Had it marked the device as bound, the next binding would be
    // skipped and the count would stay at 2.
    await pass(1000)
    await Promise.all([push.bindPushDevice(), pass(1000)])
    expect(calls).toHaveLength(3)
  })

  test('a binding that still waits for the phone is not sent for a user who has gone, nor for the next', async () => {
    const { push, calls, auth, user, newToken } = await startPhone({ tokens: { fcm: '' } })
    // The expectation is attached before the user changes, so the rejection finds a handler when
    // it comes.
    const waiting = expect(push.bindPushDevice()).rejects.toBe('signed out meanwhile')
    auth.removeAccessToken()
    auth.setToken('next')
    user.userId = 5
    // The token starts a binding for the new user by itself, while the older one wakes at its next
    // look, at most 500 ms later, and gives up.
    newToken('fcm-1')
    await Promise.all([waiting, pass(1000)])
    expect(calls.map(({ headers }) => headers.Authorization)).toEqual(['Bearer next'])
  })
})

describe('taps', () => {
  test('a tap while signed out opens its order after sign-in, once', async () => {
    const { push, tap, signIn, back, urls, pendingKeys } = await startPhone({ signedIn: false })
    await tap({ orderDbId: 12 })
    expect(urls()).toEqual([LOGIN])
    expect(pendingKeys()).toEqual(['app_push_pending_payload_v1_guest'])

    await signIn()
    // The first call finds the guest's record although user 4 is signed in by now, clears it and
    // sets the lock before it returns; the second meets that lock.
    expect([push.flushPendingPushNavigation(), push.flushPendingPushNavigation()]).toEqual([true, false])
    // Outlasts both the unlock and the three-second window, so the last flush returns false
    // because nothing is stored and not because a navigation was recent.
    await pass(5000)
    expect(urls()).toEqual([ORDERS, `${DETAIL}?id=12`])
    await back()
    expect(push.flushPendingPushNavigation()).toBe(false)
  })

  test('a stored tap is forgotten after six hours', async () => {
    const { push, tap, signIn, pendingKeys } = await startPhone({ signedIn: false })
    await tap({ orderDbId: 12 })
    // Six hours exactly would still be accepted; the extra millisecond makes the record stale, and
    // reading it removes it.
    await pass(6 * HOUR + 1)
    await signIn()
    expect(push.flushPendingPushNavigation()).toBe(false)
    expect(pendingKeys()).toEqual([])
  })

  // The check for an own page comes before the one for a session, so a bad path while signed out
  // neither stores the tap nor opens the login page. The forbidden page passes that check and is
  // refused by the guard, before the lock is set.
  test.each([
    ['an unknown path', { path: '/pages/nowhere' }, true],
    ['an unknown path while signed out', { path: 'https://evil.example/pages/order/index' }, false],
    ['the web view', { path: '/pages/common/webview/index?src=https://evil.example' }, true],
    ['the web view, spelt loosely', { path: ' pages/common/webview/index?src=https://evil.example' }, false],
    ['a forbidden page', { path: '/pages/mine/car/manage' }, true],
  ])('%s opens and closes nothing, is not kept and locks nothing', async (_, payload, signedIn) => {
    const { tap, signIn, urls, pendingKeys } = await startPhone({ signedIn })
    await tap(payload)
    await pass(200)
    expect(urls()).toEqual(signedIn ? [ORDERS] : [])
    expect(pendingKeys()).toEqual([])
    await signIn()
    // Little more than 200 ms have passed, so this tap could open nothing if the refused one had
    // started the three-second window.
    await tap({ orderNo: 'MV 1' })
    expect(urls()).toEqual([ORDERS, `${DETAIL}?orderId=MV%201`])
  })

  test('a navigation that fails is tried again by the next flush', async () => {
    const { push, tap, loadPage, urls } = await startPhone()
    loadPage.mockRejectedValueOnce(new Error('offline'))
    await tap({ orderDbId: 12 })
    expect(urls()).toEqual([ORDERS])
    // Works without any wait because a failed navigation stores its payload again and lifts both
    // the lock and the window.
    push.flushPendingPushNavigation()
    await pass()
    expect(urls()).toEqual([ORDERS, `${DETAIL}?id=12`])
  })

  test('taps within three seconds, and one for the page on screen, open nothing more', async () => {
    const { tap, urls } = await startPhone()
    await tap({ path: `${DETAIL}?id=1&from=push` })
    // The window is open while the time is below its end: at 2999 ms order 2 is dropped, at 3000
    // ms taps count again. Order 1 is then on screen, as only the target's own parameters are
    // compared and from=push is ignored; it starts no new window, so order 3 opens at once.
    await pass(2999)
    await tap({ orderDbId: 2 })
    await pass(1)
    await tap({ orderDbId: 1 })
    await tap({ orderDbId: 3 })
    expect(urls()).toEqual([ORDERS, `${DETAIL}?id=1&from=push`, `${DETAIL}?id=3`])
  })

  test('iOS takes one tap for each stay in the foreground', async () => {
    const { push, tap, urls } = await startPhone({ platformName: 'ios' })
    await tap({ orderDbId: 1 })
    // Longer than the three-second window, so only the tap session can be what stops order 2.
    await pass(5000)
    await tap({ orderDbId: 2 })
    push.resetPushClickSession()
    await tap({ orderDbId: 3 })
    expect(urls()).toEqual([ORDERS, `${DETAIL}?id=1`, `${DETAIL}?id=3`])
  })

  test.each([
    [19_900, 2, 0],
    [20_000, 1, 1],
  ])('a user id that comes after %i ms leaves %i pages and %i stored taps', async (delay, pages, stored) => {
    // The id is looked for every 500 ms, up to 40 times, so the last look is at 20,000 ms. An id
    // that comes at 19,900 ms is found by it; one that comes just after it is too late, and the
    // tap has gone to storage. The second tap replaces the first one's wait, hence only order 2
    // opens.
    const { tap, user, urls, pendingKeys } = await startPhone()
    user.userId = 0
    await tap({ orderDbId: 1 })
    await tap({ orderDbId: 2 })
    await pass(delay)
    user.userId = 4
    await pass(1000)
    expect(urls()).toEqual([ORDERS, `${DETAIL}?id=2`].slice(0, pages))
    expect(pendingKeys()).toHaveLength(stored)
  })
})
