import { Share } from '@capacitor/share'
import { expect, it, vi } from 'vitest'
import { nativeDesk } from './native'

vi.mock('../files')
vi.mock('@capacitor/share', () => ({ Share: { share: vi.fn() } }))

it('takes a dismissed share sheet for no failure, unlike one that would not open', async () => {
  vi.mocked(Share.share).mockRejectedValueOnce(new Error('Share canceled'))
  await expect(nativeDesk.share('_doc/a.pdf')).resolves.toBeUndefined()
  vi.mocked(Share.share).mockRejectedValueOnce(new Error('Error sharing item'))
  await expect(nativeDesk.share('_doc/a.pdf')).rejects.toThrow('Error sharing item')
})
