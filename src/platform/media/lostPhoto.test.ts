/*
 * Plays a launch after a run that was closed behind the camera: a stored note and one cached
 * picture await `findLostPhoto`. Each test holds up one step, the copy or a second camera, and
 * checks what becomes of the note.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'

/**
 * `mtime` 2 is not before the note's `openedAt` 1, so the search accepts it.
 */
const picture = { name: 'a.jpg', type: 'file', size: 1, mtime: 2, uri: 'file:///cache/a.jpg' }

vi.mock('../files')
vi.mock('@capacitor/filesystem', async (original) => ({
  ...(await original<object>()),
  Filesystem: { readdir: () => Promise.resolve({ files: [picture] }) },
}))

/** A run of the app, after one that was closed behind its camera. */
async function launch() {
  // `lostPhoto` holds the earlier note in a module variable, which would otherwise last into the
  // next test.
  vi.resetModules()
  const { storage } = await import('../storage')
  storage.set('camera_open', { openedAt: 1, waitsFor: 'place' })
  return { storage, ...(await import('../files')), ...(await import('./lostPhoto')) }
}
let app: Awaited<ReturnType<typeof launch>>
beforeEach(async () => void (app = await launch()))

it('forgets no photo before it has been handed over, as the app may be closed again meanwhile', async () => {
  const { storage, copyFile, removeFile, findLostPhoto } = app
  // The first copy never ends, as if the app closed during it, so neither `keep` nor `removeFile`
  // may have run.
  vi.mocked(copyFile).mockReturnValueOnce(new Promise(() => {}))
  const keep = vi.fn(() => expect(storage.get('camera_open')).toBeDefined())
  void findLostPhoto(keep)
  await flushPromises()
  expect([keep.mock.calls, vi.mocked(removeFile).mock.calls]).toEqual([[], []])

  await findLostPhoto(keep)
  expect(keep.mock.calls).toMatchObject([[{ name: 'a.jpg', takenAt: 2, waitsFor: 'place' }]])
  expect(removeFile).toHaveBeenCalledWith(picture.uri)
  expect(storage.get('camera_open')).toBeUndefined()
})

it('finds the photo, and spares the note of a camera that was opened before the search', async () => {
  const { storage, withCameraNoted, findLostPhoto } = app
  // This camera never answers, so the `finally` that removes its note does not run.
  void withCameraNoted('elsewhere', () => new Promise(() => {}))
  const keep = vi.fn()
  await findLostPhoto(keep)
  expect(keep.mock.calls).toMatchObject([[{ waitsFor: 'place' }]])
  expect(storage.get('camera_open')).toMatchObject({ waitsFor: 'elsewhere' })
})
