import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openMicrophone, type Microphone } from '@/platform/recorder'
import { openTestPage, toastText } from '@/testing/testPage'
import { useVoiceRecording } from './useVoiceRecording'

vi.mock('@/platform/recorder', () => ({ canRecord: () => true, openMicrophone: vi.fn() }))
vi.mock('@/platform/files', () => ({ writeTempFile: async (_: Blob, name: string) => `_tmp/${name}` }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => vi.useRealTimers())

/** The next microphone that is asked for. It opens when the test says so. */
function nextMicrophone(sound = 'aaa') {
  const state = { isOn: false, open() {} }
  const close = () => (state.isOn = false)
  const microphone: Microphone = {
    close,
    record() {
      const startedAt = Date.now()
      async function stop() {
        close()
        return { sound: new Blob([sound], { type: 'audio/mp4' }), durationMs: Date.now() - startedAt + 5 }
      }
      return { stop, cancel: close }
    },
  }
  const opened = new Promise<Microphone>((resolve) => {
    state.open = () => {
      state.isOn = true
      resolve(microphone)
    }
  })
  vi.mocked(openMicrophone).mockReturnValueOnce(opened)
  return state
}

async function openButton() {
  const sent = vi.fn(async () => {})
  const { exposed, wrapper } = await openTestPage('/pages/message/chat', () => useVoiceRecording(sent))
  const press = () => void exposed.startAppVoiceRecording()
  return { ...exposed, sent, wrapper, press, release: exposed.finishAppVoiceRecording }
}

it.each([
  { heldMs: 3400, sent: [['_tmp/voice.m4a', 4]] },
  { heldMs: 75_000, sent: [['_tmp/voice.m4a', 60]] },
  { heldMs: 900, toast: '录音时间太短' },
  { heldMs: 900, isOutside: true },
  { heldMs: 75_000, isOutside: true },
  { heldMs: 2000, sound: '', toast: '录音失败' },
])('ends a press: %j', async ({ heldMs, isOutside = false, sound, sent = [], toast }) => {
  const [button, microphone] = [await openButton(), nextMicrophone(sound)]
  button.press()
  microphone.open()
  button.isRecordCancel.value = isOutside
  await vi.advanceTimersByTimeAsync(heldMs)
  await button.release()
  expect([button.sent.mock.calls, toastText(), microphone.isOn]).toEqual([sent, toast, false])
})

it('discards what starts after the finger has lifted', async () => {
  const [button, microphone] = [await openButton(), nextMicrophone()]
  button.press()
  await button.release()
  microphone.open()
  await flushPromises()
  expect([button.isRecording.value, toastText(), microphone.isOn]).toEqual([false, '录音时间太短', false])
})

it('counts only the newest press, and switches off the microphone of the one before', async () => {
  const [button, first, second] = [await openButton(), nextMicrophone(), nextMicrophone()]
  button.press()
  await button.release()
  button.press()
  second.open()
  first.open()
  await vi.advanceTimersByTimeAsync(1200)
  expect([button.isRecording.value, first.isOn, second.isOn, toastText()]).toEqual([
    true,
    false,
    true,
    undefined,
  ])
})

it('discards a recording when its page goes', async () => {
  const [button, microphone] = [await openButton(), nextMicrophone()]
  button.press()
  microphone.open()
  await vi.advanceTimersByTimeAsync(5000)
  button.wrapper.unmount()
  expect(microphone.isOn).toBe(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(button.sent).not.toHaveBeenCalled()
})

it('tells whoever has denied the microphone to allow it', async () => {
  const button = await openButton()
  vi.mocked(openMicrophone).mockResolvedValueOnce(undefined)
  await button.startAppVoiceRecording()
  expect([button.isRecording.value, toastText()]).toEqual([false, '请开启麦克风权限'])
})
