/*
 * Checks the video preview with and without the native player, which is looked up among
 * Capacitor's plugins. Refusals come back as values, not as errors.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { toastText } from '@/testing/testPage'
import { captureVideoPoster, closeVideoPreview, isSupported, openVideoPreview } from './imVideoPreview'

// Makes the device path predictable: "_doc/a.mp4" becomes "/var/doc/a.mp4".
vi.mock('@/platform/files', async (original) => ({
  ...(await original<object>()),
  toDevicePath: async (path: string) => path.replace('_doc/', '/var/doc/'),
}))

// Takes the stubbed player away again, so that no other test finds it.
afterEach(() => vi.unstubAllGlobals())

it('reports no support in a build without the player', async () => {
  const answers = [isSupported(), closeVideoPreview(), captureVideoPoster('_doc/a.mp4')]
  expect(await Promise.all(answers)).toEqual([false, false, ''])
  expect([await openVideoPreview({ url: '_doc/a.mp4' }), toastText()]).toEqual([
    false,
    '当前环境不支持原生预览',
  ])
})

it("hands a player the phone's own path, and takes its failure for a no", async () => {
  const openVideoPreviewByJs = vi.fn().mockResolvedValueOnce(1).mockRejectedValueOnce(new Error('busy'))
  vi.stubGlobal('Capacitor', {
    Plugins: { 'im-video-preview': { isSupportedByJs: () => 1, openVideoPreviewByJs } },
  })
  const open = () => openVideoPreview({ url: ' _doc/a.mp4 ' })
  expect([await open(), await open(), toastText()]).toEqual([true, false, '原生预览未打开'])
  expect(openVideoPreviewByJs.mock.calls[0]).toEqual([
    { url: 'file:///var/doc/a.mp4', title: '', poster: '', startPosition: 0 },
  ])
})
