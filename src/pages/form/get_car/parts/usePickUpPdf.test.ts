import { afterEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { usePickUpPdf } from './usePickUpPdf'

afterEach(() => vi.useRealTimers())

test.each([
  [true, '2', [[{ lang: '2' }]]],
  [true, 'ja', [[{ lang: '0' }]]],
  [false, '2', []],
])('the automatic start (on: %s, language %j) waits for the contract', async (isOn, language, opened) => {
  fakeServer(() => ({ code: 0, data: { descriptionZh: '合约' } }))
  const openWebForm = vi.fn(async () => {})
  const { exposed: pdf } = await openTestPage('/pages/form/get_car/detail?id=1', () =>
    usePickUpPdf(openWebForm),
  )
  vi.useFakeTimers()
  pdf.autoDownloadMode.value = isOn
  pdf.autoDownloadLang.value = language
  pdf.triggerAutoDownload()
  await vi.advanceTimersByTimeAsync(5000)
  expect(openWebForm).not.toHaveBeenCalled()

  await pdf.fetchPdfConfig()
  await vi.advanceTimersByTimeAsync(500)
  pdf.triggerAutoDownload()
  await vi.advanceTimersByTimeAsync(5000)
  expect(openWebForm.mock.calls).toEqual(opened)
})
