/*
 * Runs the update check, the prompt and the installation against a fake server, fake timers and a
 * stubbed updater. Each test launches through `startApp`, which imports the modules anew, so what
 * they hold in memory is lost as in a new process while `localStorage` carries over. The tests
 * then move the clock by hand, so a delay is checked to the millisecond and no test really waits.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pause } from '@/utils/pause'
// Each test imports afresh; this compiles the modules before the first one's time runs.
import './install'
import '.'

/**
 * Vitest lifts `vi.mock` above the imports, so whatever the factories refer to must exist by then;
 * `vi.hoisted` sees to that.
 */
const { device, updater, openExternal } = vi.hoisted(() => ({
  device: { platformName: 'android' },
  updater: { downloadBundle: vi.fn(async () => 'bundle'), installBundle: vi.fn(), restart: vi.fn() },
  openExternal: vi.fn(async () => {}),
}))
vi.mock('@/platform/updater', () => ({ getUpdater: async () => updater }))
vi.mock('@/platform/system', async (original) => ({ ...(await original<object>()), openExternal }))
vi.mock('@/platform/runtime', async (original) => ({
  ...(await original<object>()),
  // A getter, so that each read sees the platform that `startApp` set last, not the one from when
  // the mock was built.
  get platformName() {
    return device.platformName
  },
}))

const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** A new process, with the last one's storage, whose server offers this release. */
async function startApp(release: object, platformName = 'android') {
  // Must come before the imports below, which would otherwise return the previous launch's modules
  // with their state. The platform is set before them too, for code that reads it while loading.
  vi.resetModules()
  device.platformName = platformName
  await (await import('@/platform/storage')).loadStorage()
  const { currentToast } = await import('@/platform/feedback/notices')
  const data = { id: 1, versionCode: 105, downloadUrl: 'https://cdn.example/app', ...release }
  const calls = (await import('@/testing/fakeServer')).fakeServer(() => ({ code: 0, data }))
  const { checkAppUpdate } = (await import('.')).update
  const check = () => checkAppUpdate().then(() => pass(1500))
  return {
    ...(await import('./state')),
    ...(await import('./install')),
    checkAppUpdate,
    check,
    calls,
    currentToast,
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  localStorage.clear()
})
// Timers a test left pending are dropped before the real clock returns, so none reaches the next
// test.
afterEach(() => vi.clearAllTimers().useRealTimers())

test('overlapping checks ask once and prompt after 1500 ms, once in a run', async () => {
  const { checkAppUpdate, check, calls, updateState, closePrompt } = await startApp({})
  await Promise.all([checkAppUpdate(), checkAppUpdate()])
  expect(calls).toMatchObject([
    {
      line: 'GET /app/version/check?appType=admin&versionCode=104&platform=android',
      headers: { 'tenant-id': '1' },
    },
  ])
  // 1499 ms and then 1 ms more pin the delay from both sides.
  await pass(1499)
  expect(updateState.offer).toBeUndefined()
  await pass(1)
  expect(updateState.offer).toBeDefined()
  closePrompt()
  await check()
  expect(updateState.offer).toBeUndefined()
})

// The installed version is 104, as the query above shows, so an offer of 104 is nothing new; an
// App Store address alone is of no use to Android.
test.each([{ versionCode: 104 }, { downloadUrl: '', iosDownloadUrl: 'https://apps.apple.com/app/id1' }])(
  'Android is not prompted for %j',
  async (release) => {
    const { check, updateState } = await startApp(release)
    await check()
    expect(updateState.offer).toBeUndefined()
  },
)

test('a hot update is installed once, restarts the app and is never offered again', async () => {
  const first = await startApp({ updateType: 2 })
  await first.check()
  // Both calls start before any time passes, so the second meets the first still running and must
  // not install again. The restart follows 1200 ms after the installation.
  void first.startUpdate()
  void first.startUpdate()
  await pass(1199)
  expect(updater.installBundle).toHaveBeenCalledExactlyOnceWith('bundle')
  expect(updater.restart).not.toHaveBeenCalled()
  await pass(1)
  expect(updater.restart).toHaveBeenCalledOnce()

  // Storage survives this launch, and the release keeps id 1 though its version code rises to 106.
  const second = await startApp({ updateType: 2, versionCode: 106 })
  await second.check()
  expect(second.updateState.offer).toBeUndefined()
})

test.each([
  ['while it downloads', 500],
  ['as the restart is announced', 1500],
])('a hot update put off %s waits for the next start', async (_, after) => {
  // The download ends at 1000 ms and the restart would come at 2200 ms. Closing at 500 ms falls
  // into the download, closing at 1500 ms into the wait for the restart; the 2000 ms that follow
  // pass 2200 ms in both cases.
  const { check, startUpdate, closePrompt } = await startApp({ updateType: 2 })
  updater.downloadBundle.mockImplementationOnce(() => pause(1000).then(() => 'bundle'))
  await check()
  void startUpdate()
  await pass(after)
  closePrompt()
  await pass(2000)
  expect(updater.installBundle).toHaveBeenCalledOnce()
  expect(updater.restart).not.toHaveBeenCalled()
})

test.each([
  [{ iosDownloadUrl: 'https://apps.apple.com/app/id1' }, [['https://apps.apple.com/app/id1']], undefined],
  [{ forceUpdate: 1 }, [['https://cdn.example/app']], undefined],
  [{ iosDownloadUrl: 'tel:110' }, [], 'AppStore链接不可用'],
])('on iOS the full package %j opens %j', async (release, opened, toast) => {
  const { check, startUpdate, updateState, currentToast } = await startApp(release, 'ios')
  await check()
  // Time has to pass while `startUpdate` is pending, as awaiting it alone would hang on any fake
  // timer it waits for.
  await Promise.all([startUpdate(), pass(300)])
  expect(openExternal.mock.calls).toEqual(opened)
  expect(currentToast.value?.text).toBe(toast)
  expect(Boolean(updateState.offer)).toBe('forceUpdate' in release)
})
