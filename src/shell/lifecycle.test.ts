/*
 * Drives the shell through cold starts, hides, returns, sign-ins and logouts under fake timers,
 * and checks which polls, sockets and badges result. `coldStart` makes a fresh process for a test:
 * it resets the modules, sets the launch address, fakes the server, opens the pages and runs
 * `onLaunch` and `onShow`. Messaging is a new fake for each start, whereas the push and update
 * mocks are shared by the whole suite, so their counts are cleared before each test. Time then
 * moves through `pass` and `callsWithin`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { quietly } from '@/utils/request'
// Each test imports afresh; this compiles the modules before the first one's time runs.
import './lifecycle'
import type { ReminderFetchResult } from '@/store/modules/reminder'
import type { Messaging } from './messaging'

/**
 * Hoisted because `vi.mock` calls are moved above the imports, and their factories would otherwise
 * meet these objects before they are initialised.
 */
const { push, update, launch } = vi.hoisted(() => ({
  push: {
    initPush: vi.fn(),
    bindPushDevice: vi.fn(async () => ({})),
    unbindPushDevice: vi.fn(),
    setBadge: vi.fn(),
    clearBadge: vi.fn(),
    flushPendingPushNavigation: vi.fn(),
    resetPushClickSession: vi.fn(),
  },
  update: { checkAppUpdate: vi.fn() },
  launch: { url: '' },
}))
vi.mock('@/utils/push', () => ({ push }))
vi.mock('@/utils/update', () => ({ update }))
// The flag has to be in the environment before the real configuration is evaluated, hence the stub
// inside the factory.
vi.mock('@/config', async (original) => {
  vi.stubEnv('APP_FEATURE_IM', 'on')
  return original()
})
// Reads `launch.url` at the time of the call, so that `coldStart` can choose another address for
// each test.
vi.mock('@/platform/pages/launch', () => ({ getLaunchUrl: () => launch.url, startPages() {} }))

const [ORDERS, DETAIL, MINE] = ['/pages/order/index', '/pages/order/orderDetail', '/pages/mine/index']
const noReminders: ReminderFetchResult = {
  outcome: 'loaded',
  reminders: [],
  shouldPlaySound: false,
  newOrderIds: [],
  hasNewReminder: false,
  newUrgentCount: 0,
  newRelocationCount: 0,
  newTimeChangeCount: 0,
}

const emptyQueue = { shouldPlaySound: false, items: [], unreadCount: 0, error: null }

/**
 * `satisfies` checks the fake against `Messaging` yet keeps the mock types, without which calls
 * such as `mockResolvedValueOnce` would not compile.
 */
function fakeMessaging() {
  const websocket = { isConnected: false, send: vi.fn(), clearMessageQueue: vi.fn() }
  return {
    websocket,
    im: {
      initWebSocket: vi.fn(() => void (websocket.isConnected = true)),
      disconnectWebSocket: vi.fn(() => void (websocket.isConnected = false)),
      refreshUnreadCount: vi.fn(async () => 0),
      ensureConversationExists: vi.fn(),
      resetState: vi.fn(),
    },
    supportQueue: {
      fetchQueue: vi.fn(async () => emptyQueue),
      resetQueue: vi.fn(),
    },
    reminder: {
      loadKnownOrderIds: vi.fn(),
      fetchReminders: vi.fn(async () => noReminders),
      resetState: vi.fn(),
    },
    reminderGlobalBanner: { show: vi.fn(), hide: vi.fn() },
    notifySupportQueue: vi.fn(),
  } satisfies Messaging
}

/**
 * The async variant lets promises settle between timers too, so `pass()` with 0 ms serves to flush
 * pending work.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** A new process: fresh modules, a signed-in user on `stack`, and a server that grants `account`. */
async function coldStart({
  stack = [ORDERS],
  token = 'token',
  account = { permissions: ['*:*:*'], isDispatcher: '0' },
  messaging = fakeMessaging(),
} = {}) {
  // Has to precede the imports below, so that they and the shell share one new set of module
  // instances. A static import would hand out those from before the reset.
  vi.resetModules()
  launch.url = stack[0] ?? ''
  const { createShell } = await import('./lifecycle')
  const pages = await import('@/platform/pages')
  const system = await import('@/platform/system')
  const { bus } = await import('@/platform/bus')
  const { pageTable } = await import('@/pageTable')
  const { installStore, useUserStore } = await import('@/store')
  const { pinia } = await import('@/store/root')
  const { setToken, removeAccessToken } = await import('@/utils/auth')
  const { fakeServer } = await import('@/testing/fakeServer')

  const calls = fakeServer(() => ({
    code: 0,
    data: { user: { id: 4, isDispatcher: account.isDispatcher }, permissions: account.permissions },
  }))
  setToken(token)
  installStore(createApp({}))
  // Full rights, whatever `account` says: the rights under test come with the server's reply.
  useUserStore().$patch({ userId: 4, roles: ['driver'], permissions: ['*:*:*'] })
  // Empty components let any path of the page table be opened without loading its real page.
  const loaders = [...pageTable.routes.keys()].map((path) => [path, async () => ({ default: {} })])
  pages.registerPages({ ...pageTable, loaders: Object.fromEntries(loaders), translate: String })
  for (const url of stack) await pages.navigateTo(url)

  const visibility = vi.spyOn(system, 'isAppVisible').mockReturnValue(true)
  const shell = createShell(messaging)
  shell.onLaunch()
  shell.onShow()
  // The fake clock does not drive dynamic imports, so these are awaited first, and then the
  // promises that follow them, before a test counts anything.
  await vi.dynamicImportSettled()
  await pass()
  return {
    ...messaging,
    bus,
    calls,
    pinia,
    setToken,
    removeAccessToken,
    user: useUserStore(),
    paths: () => pages.getCurrentPages().map(({ path }) => path),
    // Visibility changes before the event is passed on, so that code which asks for it during
    // `onHide` gets the new answer.
    hide: () => (visibility.mockReturnValue(false), shell.onHide()),
    show: () => (visibility.mockReturnValue(true), shell.onShow()),
  }
}

/** How often `spy` is called while `ms` pass. */
async function callsWithin(ms: number, spy: { mock: { calls: unknown[] } }) {
  // Taking the difference spares the tests from clearing the spy, and leaves its totals intact for
  // later checks.
  const before = spy.mock.calls.length
  await pass(ms)
  return spy.mock.calls.length - before
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.spyOn(console, 'log').mockImplementation(() => {})
})
afterEach(() => vi.clearAllTimers().useRealTimers())

test('a cold start, which starts everything twice, leaves one timer for each poll and binds the device', async () => {
  const { reminder, supportQueue } = await coldStart()
  // 1999 ms and then 1 ms more meet the 2000 ms binding delay exactly; a second binding timer
  // would make the next count 2.
  expect(await callsWithin(1999, push.bindPushDevice)).toBe(0)
  expect(await callsWithin(1, push.bindPushDevice)).toBe(1)
  // Two fetches in 30 s mean one every 15 s; a second timer left by the doubled start would give
  // four.
  expect(await callsWithin(30_000, reminder.fetchReminders)).toBe(2)
  expect(await callsWithin(30_000, supportQueue.fetchQueue)).toBe(2)
})

test.each([
  ['while polling', 0],
  ['during the first reminder fetch', 5000],
])('no timer survives a hide %s', async (_, fetchTime) => {
  const messaging = fakeMessaging()
  messaging.reminder.fetchReminders.mockImplementation(
    () => new Promise((resolve) => setTimeout(resolve, fetchTime, noReminders)),
  )
  const app = await coldStart({ messaging })
  // In the second case the first fetch has 4 s of its 5 s left at the hide, so its answer arrives
  // in the background and must not start a poll.
  await pass(1000)
  app.reminderGlobalBanner.hide.mockClear()
  app.hide()
  // The conversation list, if it is on screen, reports its hide after the app's.
  app.bus.emit('supportQueue:page-visibility', false)
  expect(app.reminderGlobalBanner.hide).toHaveBeenCalled()
  await pass(30_000)
  expect(vi.getTimerCount()).toBe(0)

  app.show()
  // 20 s hold one period of 15 s but not two, so a doubled timer would show here.
  expect(await callsWithin(20_000, app.reminder.fetchReminders)).toBe(1)
})

test('a sign-in that ends in the background starts neither the socket nor a poll', async () => {
  const app = await coldStart({ token: '', stack: ['/pages/login'] })
  // Hidden before the token is set, so that the whole sign-in is handled in the background.
  app.hide()
  app.setToken('token')
  app.bus.emit('LOGIN_SUCCESS')
  // Covers the 2000 ms binding delay, whose timer would otherwise be counted below.
  await pass(2000)
  expect(app.im.initWebSocket).not.toHaveBeenCalled()
  expect(push.flushPendingPushNavigation).toHaveBeenCalledOnce()
  expect(vi.getTimerCount()).toBe(0)
})

test('the socket is dropped after 30 s in the background, not after 29, and forced open on return', async () => {
  const { im, hide, show } = await coldStart()
  hide()
  await pass(29_000)
  show()
  // 29 s is still within the limit, so the return asks for a connection without forcing a new one.
  // The 60 s that follow show that the pending drop was cancelled as well.
  expect(im.initWebSocket).toHaveBeenLastCalledWith(undefined)
  expect(await callsWithin(60_000, im.disconnectWebSocket)).toBe(0)

  hide()
  expect(await callsWithin(29_999, im.disconnectWebSocket)).toBe(0)
  expect(await callsWithin(1, im.disconnectWebSocket)).toBe(1)
  show()
  expect(im.initWebSocket).toHaveBeenLastCalledWith({ forceReconnect: true })
})

test('a socket that slept with its phone is opened anew, though its timer never ran', async () => {
  const { im, hide, show } = await coldStart()
  hide()
  // Moves the clock by ten minutes without running any timer, as when a phone suspends the
  // process. The shell can notice this only by comparing times on return.
  vi.setSystemTime(Date.now() + 600_000)
  show()
  expect(im.disconnectWebSocket).toHaveBeenCalledOnce()
  expect(im.initWebSocket).toHaveBeenLastCalledWith({ forceReconnect: true })
})

test('a user whom the sign-in could not read has their reminders from the first return on', async () => {
  const { user, reminder, hide, show } = await coldStart()
  user.$patch({ roles: [], permissions: [] })
  hide()
  show()
  // Counted from just after `show`, so it takes in the fetch made once the rights are back as well
  // as the poll at 15 s.
  expect(await callsWithin(15_000, reminder.fetchReminders)).toBe(2)
})

test('the two page checks of a cold start step back once', async () => {
  const { paths } = await coldStart({
    stack: [MINE, '/pages/mine/help/index', DETAIL],
    account: { permissions: [], isDispatcher: '0' },
  })
  await pass(1000)
  // Without permissions the order detail is refused. One step back leaves the help page on top; a
  // second would have left `MINE` alone.
  expect(paths()).toEqual([MINE, '/pages/mine/help/index'])
})

test('the support queue is polled faster on the conversation list, and announces new customers', async () => {
  const { bus, supportQueue, notifySupportQueue } = await coldStart()
  // One reply announces customers and later ones fall back to the empty queue, so a single notice
  // is expected.
  supportQueue.fetchQueue
    .mockClear()
    .mockResolvedValueOnce({ ...emptyQueue, shouldPlaySound: true, unreadCount: 3 })
  bus.emit('supportQueue:page-visibility', true)
  bus.emit('supportQueue:force-refresh')
  // Nothing is awaited since the two events, so both fetches must start within their `emit`.
  expect(supportQueue.fetchQueue.mock.calls).toEqual([
    [{ enableSound: true }, quietly],
    [{ enableSound: false }, quietly],
  ])
  // Three fetches in 24 s mean one every 8 s. At the usual 15 s the same span holds one, as the
  // last check shows.
  expect(await callsWithin(24_000, supportQueue.fetchQueue)).toBe(3)
  expect(notifySupportQueue).toHaveBeenCalledExactlyOnceWith(3)
  bus.emit('supportQueue:page-visibility', false)
  expect(await callsWithin(24_000, supportQueue.fetchQueue)).toBe(1)
})

test('a start on the conversation list polls the support queue at its faster pace', async () => {
  const { supportQueue } = await coldStart({ stack: ['/pages/message/index'] })
  expect(await callsWithin(24_000, supportQueue.fetchQueue)).toBe(3)
})

test.each([
  ['1', 1],
  ['0', 0],
])(
  'without messaging rights, dispatcher flag %s gives %i queue fetches a period',
  async (isDispatcher, count) => {
    const { supportQueue, reminder } = await coldStart({
      stack: [MINE],
      account: { permissions: [], isDispatcher },
    })
    expect(await callsWithin(15_000, supportQueue.fetchQueue)).toBe(count)
    // A dispatcher keeps the queue: flag 1 gives one fetch and no reset, flag 0 no fetch and one
    // reset.
    expect(supportQueue.resetQueue).toHaveBeenCalledTimes(1 - count)
    expect(await callsWithin(15_000, reminder.fetchReminders)).toBe(0)
  },
)

test.each([
  [ORDERS, [[{ urgentCount: 2, relocationCount: 1, timeChangeCount: 0 }]]],
  ['/pages/message/reminder-list', []],
])(
  'a new reminder on %s sets the badge, and shows the banner unless it is the list',
  async (page, banners) => {
    const { reminder, reminderGlobalBanner, pinia } = await coldStart({ stack: [page] })
    expect(push.clearBadge).toHaveBeenCalled()
    // With nothing unread the badge is cleared, not set to 0.
    expect(push.setBadge).not.toHaveBeenCalled()
    reminder.fetchReminders.mockImplementationOnce(async () => {
      // The badge is worked out from the store and not from the fetch result, so the fake has to
      // write the 4 there itself. The counts it returns are those the banner shows.
      pinia.state.value.reminder = { unreadCount: 4 }
      return { ...noReminders, hasNewReminder: true, newUrgentCount: 2, newRelocationCount: 1 }
    })
    await pass(15_000)
    expect(push.setBadge).toHaveBeenLastCalledWith(4)
    expect(reminderGlobalBanner.show.mock.calls).toEqual(banners)
  },
)

test('the app icon shows what is unread when the app is left, and not what was at the last poll', async () => {
  const { pinia, hide } = await coldStart()
  // No poll period passes between the two hides, so each number must be read at the hide itself.
  // The second is lower, which a badge that merely grew would miss.
  for (const unreadCount of [3, 1]) {
    pinia.state.value.im = { unreadCount }
    hide()
    await pass()
    expect(push.setBadge).toHaveBeenLastCalledWith(unreadCount)
  }
})

test('a chat push loads its conversation and refreshes the list; an order push does not', async () => {
  const { bus, im } = await coldStart()
  const refresh = vi.fn()
  bus.on('im:conversation-list-refresh', refresh)
  // Carries a `conversationId` and must still be ignored: the payload's type decides. The chat
  // push below names its conversation `chatId` instead.
  bus.emit('push:receive', { raw: {}, payload: { type: 'order', conversationId: 1 } })
  bus.emit('push:receive', { raw: {}, payload: { type: 'im', chatId: 7 } })
  await pass()
  expect(im.ensureConversationExists).toHaveBeenCalledExactlyOnceWith({ conversationId: 7 })
  expect(refresh).toHaveBeenCalledOnce()
})

test('a logout unbinds the device first, and then drops the socket and the queues', async () => {
  const { user, calls, websocket, im, reminder, supportQueue } = await coldStart()
  // Empties the request log at the moment of unbinding. A logout request sent before that would be
  // wiped and missing from the list below, so the check proves the order.
  push.unbindPushDevice.mockImplementationOnce(() => void (calls.length = 0))
  await user.LogOut()
  expect(calls.map(({ line }) => line)).toEqual(['POST /system/auth/logout'])
  expect(websocket.isConnected).toBe(false)
  // 4 is the signed-in user's id, which must still be known when the queue is cleared.
  expect(websocket.clearMessageQueue).toHaveBeenCalledWith(4)
  expect(im.resetState).toHaveBeenCalledOnce()
  expect(reminder.resetState).toHaveBeenCalled()
  expect(supportQueue.resetQueue).toHaveBeenCalled()
})

test('a session that ends without a logout takes its polls, its socket and its counts with it', async () => {
  const { removeAccessToken, websocket, im, reminder, reminderGlobalBanner, supportQueue } = await coldStart()
  // Lets the binding timer run out first, so that it plays no part in the timer count below.
  await pass(2000)
  removeAccessToken()
  // Checked without any wait: the shell has to stop its timers while the token is being removed.
  expect(vi.getTimerCount()).toBe(0)
  expect(websocket.isConnected).toBe(false)
  // Unlike a logout, this end of a session leaves the queued messages alone.
  expect(websocket.clearMessageQueue).not.toHaveBeenCalled()
  for (const step of [im.resetState, reminder.resetState, supportQueue.resetQueue, reminderGlobalBanner.hide])
    expect(step).toHaveBeenCalled()
})

test('a launch into the driver pages leaves the shell off, even after a sign-in', async () => {
  const { bus, setToken, im } = await coldStart({ token: '', stack: ['/pages/driver/apply'] })
  // The token and the event come after the launch, and neither may switch on what the launch
  // address kept off.
  setToken('token')
  bus.emit('LOGIN_SUCCESS')
  await pass(5000)
  for (const step of [push.initPush, update.checkAppUpdate, im.initWebSocket])
    expect(step).not.toHaveBeenCalled()
})
