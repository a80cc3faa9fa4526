/*
 * Drives the notifier in a faked browser, where speech, beep, window width and clock are all
 * stubs. `openBrowser` loads a new copy of the module for each test, and the cases then check when
 * it speaks, when it stays silent and when it falls back to beeping.
 */
import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function openBrowser({ innerWidth = 1200, userAgent = 'Windows NT', speak = vi.fn() } = {}) {
  // The module remembers its last notice. Without a new copy, the quiet time of one test would
  // swallow the first notice of the next.
  vi.resetModules()
  vi.useFakeTimers()
  const voices = [
    { lang: 'en-US', name: 'Alex' },
    { lang: 'yue-HK', name: 'Chinese (Hong Kong)' },
  ]
  vi.stubGlobal('innerWidth', innerWidth)
  vi.stubGlobal('navigator', { userAgent })
  vi.stubGlobal('AudioContext', undefined)
  vi.stubGlobal('speechSynthesis', { getVoices: () => voices, cancel() {}, speak })
  vi.stubGlobal(
    'SpeechSynthesisUtterance',
    class {
      constructor(readonly text: string) {}
    },
  )
  return { speak, ...(await import('./supportQueueNotifier')) }
}

it('speaks in a Chinese voice, at most once in eight seconds', async () => {
  const { notifySupportQueue, speak } = await openBrowser()
  expect(notifySupportQueue(1)).toBe(true)
  vi.advanceTimersByTime(5000)
  expect(notifySupportQueue(2)).toBe(false)
  // 5000 + 3000 ms reaches the limit of 8000 exactly, which is enough. The notice refused at 5000
  // did not start the wait anew.
  vi.advanceTimersByTime(3000)
  expect(notifySupportQueue(4)).toBe(true)
  expect(speak.mock.calls.flat()).toMatchObject([
    { text: '您有新的待接入客户', lang: 'yue-HK' },
    { text: '您有4个待接入客户' },
  ])
})

// Either sign of a phone is enough: 800 lies below the 960 pixels of a desktop, and the agent
// matches in capitals too.
it.each([{ innerWidth: 800 }, { userAgent: 'Linux; ANDROID 15' }])('is silent with %j', async (browser) => {
  const { notifySupportQueue, speak } = await openBrowser(browser)
  expect(notifySupportQueue(1)).toBe(false)
  expect(speak).not.toHaveBeenCalled()
})

it('beeps when speech fails, and gives up when it cannot', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { notifySupportQueue } = await openBrowser({
    speak: vi.fn(() => {
      throw new Error('no output')
    }),
  })
  expect(notifySupportQueue(1)).toBe(false)

  const start = vi.fn()
  const gain = { setValueAtTime() {}, exponentialRampToValueAtTime() {} }
  vi.stubGlobal(
    'AudioContext',
    class {
      currentTime = 0
      createGain = () => ({ gain, connect() {} })
      createOscillator = () => ({ frequency: {}, connect: (next: unknown) => next, start, stop() {} })
    },
  )
  // The failed notice counted as well, since its time is noted before anything is played.
  vi.advanceTimersByTime(8000)
  expect(notifySupportQueue(1)).toBe(true)
  expect(start.mock.calls.flat()).toEqual([0, 0.24, 0.48])
})
