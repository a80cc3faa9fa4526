/*
 * Checks that toasts and loading masks live independently, and that each mask lasts as long as its
 * own work, even when that work fails.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { currentToast, loadingText, showToast, withLoading } from './notices'

it('shows a toast beside the mask, which stays until its work has ended, and outlives it', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const work = withLoading('Saving', async () => {
    expect(loadingText.value).toBe('Saving')
    showToast('No connection')
    expect(loadingText.value).toBe('Saving')
    throw new Error('offline')
  })
  await expect(work).rejects.toThrow('offline')
  expect(loadingText.value).toBeUndefined()
  expect(currentToast.value?.text).toBe('No connection')
  // This is the default duration of a toast, counted from when it was shown.
  vi.advanceTimersByTime(1500)
  expect(currentToast.value).toBeUndefined()
})

it('keeps the mask until the slower of two works has ended', async () => {
  await withLoading('Saving', async () => {
    await withLoading('Reading', async () => {})
    // The inner work has lowered its own mask only, so the outer one shows again.
    expect(loadingText.value).toBeDefined()
  })
  expect(loadingText.value).toBeUndefined()
})
