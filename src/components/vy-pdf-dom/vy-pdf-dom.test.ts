/*
 * Mounts the real component with its platform modules and the page renderer mocked, then judges a
 * run by what reaches the file, share and feedback mocks. Time is faked as well, so that the limit
 * on the mask can be passed at once.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { shareDocument } from '@/platform/documents'
import { hideLoading, showModal, showToast } from '@/platform/feedback'
import { writeFile } from '@/platform/files'
import { texts } from '@/plugins/texts'
import { sheetsToPdf } from '@/utils/pdf/render'
import VyPdfDom from './vy-pdf-dom.vue'

vi.mock('@/platform/documents')
vi.mock('@/platform/feedback')
vi.mock('@/platform/files')
vi.mock('@/platform/pdf')
vi.mock('@/utils/pdf/render')

function mountRenderer() {
  const { vm } = mount(VyPdfDom, { global: { plugins: [texts] } })
  return (title = '取车') => vm.initPdfCreateDom(title, '0930', '田中', [])
}

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(sheetsToPdf).mockResolvedValue(new Blob())
  // Only the timeout functions are faked; other schedulers stay real, so waiting for promises
  // still works.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})

afterEach(() => void vi.useRealTimers())

it('tells a file that was not shared from one that was not written', async () => {
  const start = mountRenderer()
  vi.mocked(shareDocument).mockRejectedValue(new Error('Share canceled'))
  await start()
  await flushPromises()
  expect(vi.mocked(showModal).mock.lastCall?.[0].content).toContain('PDF已生成，但分享失败')

  vi.mocked(writeFile).mockRejectedValue(new Error('disk full'))
  await start()
  await flushPromises()
  expect(vi.mocked(showToast).mock.calls).toEqual([['PDF生成失败']])
  // Still the one call from the first run: a file that could not be written is never offered for
  // sharing.
  expect(shareDocument).toHaveBeenCalledTimes(1)
})

it('saves only the later of two overlapping documents', async () => {
  const start = mountRenderer()
  // The second call starts before the first has got past its first wait, so the first one rejects
  // there.
  const outcomes = await Promise.allSettled([start('first'), start('second')])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled'])
  expect(vi.mocked(writeFile).mock.calls.map(([path]) => path)).toEqual(['_doc/second_0930.pdf'])
})

it('frees the screen after a minute of a document that is still being made', async () => {
  // A promise that never settles keeps `finally` from running, which leaves the timer as the only
  // way to lift the mask.
  vi.mocked(sheetsToPdf).mockReturnValue(new Promise(() => {}))
  void mountRenderer()()
  // Starting a run resets the previous state and so hides the mask once already; that call must
  // not count.
  vi.mocked(hideLoading).mockClear()
  await vi.advanceTimersByTimeAsync(59_999)
  expect(hideLoading).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(hideLoading).toHaveBeenCalled()
})
