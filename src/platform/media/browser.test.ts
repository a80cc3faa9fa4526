/*
 * Runs `browserMedia.chooseImages` on a faked input of twelve files and reads the toast that
 * `takeFirst` shows.
 */
import { expect, it, vi } from 'vitest'
import { currentToast } from '../feedback/notices'
import { browserMedia } from './browser'

vi.mock('../texts', () => ({ platformText: () => 'at most {limit}, {count} left out' }))
vi.mock('./fileInput', () => ({
  openFileInput: async () => Array.from({ length: 12 }, (_, n) => new File([], `${n}.jpg`)),
}))

it('tells how many photos are beyond the limit of a choice', async () => {
  // Comes before the limit of 9, whose toast (12 - 9 = 3 left out) would set the shared
  // `currentToast`.
  expect(await browserMedia.chooseImages('album', 12, {})).toHaveLength(12)
  expect(currentToast.value).toBeUndefined()
  expect(await browserMedia.chooseImages('album', 9, {})).toHaveLength(9)
  expect(currentToast.value?.text).toBe('at most 9, 3 left out')
})
