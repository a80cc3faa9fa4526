/*
 * Converts a mocked download into a data address and checks that both a bad status and a failed
 * request reject with the same text.
 */
import { expect, test, vi } from 'vitest'
import { httpRequest } from '@/platform/http'
import { imgUrlToBase64 } from './common'

vi.mock('@/platform/http')

/**
 * The 404 carries these bytes too, so only its status can refuse it; 1, 2, 3 is AQID in base64.
 */
const reply = (status: number) => ({ status, headers: {}, data: Uint8Array.of(1, 2, 3).buffer })

test('a picture becomes a data address; an error page or a lost request does not', async () => {
  // Used up in order, one answer per call below.
  vi.mocked(httpRequest)
    .mockResolvedValueOnce(reply(200))
    .mockResolvedValueOnce(reply(404))
    .mockRejectedValueOnce(new Error('timeout'))
  await expect(imgUrlToBase64('/sign.png')).resolves.toBe('data:image/png;base64,AQID')
  await expect(imgUrlToBase64('/sign.png')).rejects.toBe('图片转换失败')
  await expect(imgUrlToBase64('/sign.png')).rejects.toBe('图片转换失败')
})
