/*
 * Tests the app's stamping from drawWatermarkForApp down to the stored file, and the damage check
 * of preparePhoto. Canvas and file writes are replaced, so what exportCanvas resolves and what
 * getImageData reads back decide how each case ends. Before each test both are set to the good
 * case, which single tests then override.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { exportCanvas } from '@/platform/canvas'
import { writeTempFile } from '@/platform/files'
import { preparePhoto } from './preparePhoto'
import { drawWatermarkForApp } from './stamp'

/**
 * Mock factories are lifted above the imports, so a variable they use must be hoisted with them.
 */
const getImageData = vi.hoisted(() => vi.fn())

vi.mock('./log')
vi.mock('./draw')
// The rest of the module stays real; the last test needs writeTempFile to hold actual content.
vi.mock('@/platform/files', async (original) => ({
  ...(await original<object>()),
  writeFile: async () => {},
  removeFile: async () => {},
}))
vi.mock('@/platform/canvas', () => ({
  inTurn: (job: () => unknown) => job(),
  withPicture: async (_: string, work: (picture: object) => unknown) => work({ width: 800, height: 600 }),
  withCanvas: async (_: object, work: (context: object) => unknown) => work({ drawImage() {}, getImageData }),
  exportCanvas: vi.fn(),
  fillBackground() {},
}))

const options = { timeText: '2025-03-05 07:08:09', nickname: '田中', isTranWater: false, isCompress: true }
const stamp = (source: 'camera' | 'album' = 'album') =>
  drawWatermarkForApp('_tmp/a.jpg', { ...options, source })
const readBack = (grey: number) =>
  getImageData.mockReturnValue({ data: new Uint8ClampedArray(400).fill(grey) })

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The reset also clears the recorded calls, which the first test compares as a whole list.
  vi.mocked(exportCanvas).mockReset().mockResolvedValue(new Blob())
  readBack(50)
})

it('compresses camera photos only', async () => {
  await stamp('camera')
  await stamp('album')
  // Both runs have isCompress on, so the source alone makes the difference.
  expect(vi.mocked(exportCanvas).mock.calls.map(([, , quality]) => quality)).toEqual([0.82, 1])
})

it('falls back to PNG when the JPEG export gives nothing', async () => {
  // Only the first export, the JPEG, gives nothing; the PNG gets the default Blob.
  vi.mocked(exportCanvas).mockResolvedValueOnce(null)
  expect((await stamp()).path).toMatch(/^_doc\/watermark_cache\/wm_\d+_\w{6}\.png$/)
})

it('refuses a file whose band is blank', async () => {
  readBack(255)
  // The message names png because both formats were tried and the last error is the one thrown.
  await expect(stamp()).rejects.toThrow('watermark output missing (png)')
})

it('lets a file pass whose pixels cannot be read', async () => {
  getImageData.mockImplementation(() => {
    throw new Error('tainted')
  })
  expect((await stamp()).format).toBe('jpg')
})

it('lets no file pass for a photo that needs no stamp', async () => {
  const path = await writeTempFile(new Blob(['no photo']), 'a.jpg')
  const preparing = preparePhoto(path, { ...options, source: 'album', isWater: false })
  await expect(preparing).rejects.toThrow('文件为空或已损坏')
})
