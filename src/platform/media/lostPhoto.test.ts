import { Filesystem } from '@capacitor/filesystem'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { copyFile, removeFile } from '../files'
import { storage } from '../storage'
import { findLostPhoto } from './lostPhoto'

vi.mock('../files')
vi.mock('@capacitor/filesystem', async (original) => ({
  ...(await original<object>()),
  Filesystem: { readdir: vi.fn() },
}))

it('forgets no photo before it has been handed over, as the app may be closed again meanwhile', async () => {
  const picture = { name: 'a.jpg', type: 'file', size: 1, mtime: 2, uri: 'file:///cache/a.jpg' } as const
  vi.mocked(Filesystem.readdir).mockResolvedValue({ files: [picture] })
  vi.mocked(copyFile).mockReturnValueOnce(new Promise(() => {}))
  storage.set('camera_open', { openedAt: 1, waitsFor: 'place' })
  const keep = vi.fn(() => expect(storage.get('camera_open')).toBeDefined())
  void findLostPhoto(keep)
  await flushPromises()
  expect([keep.mock.calls, vi.mocked(removeFile).mock.calls]).toEqual([[], []])

  await findLostPhoto(keep)
  expect(keep.mock.calls).toMatchObject([[{ name: 'a.jpg', takenAt: 2, waitsFor: 'place' }]])
  expect(removeFile).toHaveBeenCalledWith(picture.uri)
  expect(storage.get('camera_open')).toBeUndefined()
})
