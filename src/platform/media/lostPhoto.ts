import { Directory, Filesystem } from '@capacitor/filesystem'
import { copyFile, removeFile, tempPath } from '../files'
import { storage } from '../storage'
import type { LostPhoto } from './types'

const KEY = 'camera_open'

interface Note {
  openedAt: number
  waitsFor: unknown
}

const readNote = () => storage.get(KEY) as Note | undefined

let earlier: { note?: Note } | undefined

/** Left by an earlier run. The camera may open before the launch looks for it, and would put a new one in its place. */
const earlierNote = () => (earlier ??= { note: readNote() }).note

/**
 * Android may close the app behind the camera, and the plug-in then forgets who has asked for the photo. It stays
 * in the cache, where the next launch finds it by this note.
 */
export async function withCameraNoted<Result>(waitsFor: unknown, takePhoto: () => Promise<Result>) {
  earlierNote()
  storage.set(KEY, { openedAt: Date.now(), waitsFor } satisfies Note)
  try {
    return await takePhoto()
  } finally {
    storage.remove(KEY)
  }
}

/** The newest picture, in case the camera was left open at the first one and used again. */
async function findPictureSince(time: number) {
  const { files } = await Filesystem.readdir({ path: '', directory: Directory.Cache })
  return files
    .filter(({ name, size, mtime }) => /\.(jpe?g|png)$/i.test(name) && size > 0 && mtime >= time)
    .sort((a, b) => b.mtime - a.mtime)[0]
}

/** Nothing is removed before `keep` has the photo: the app may be closed again meanwhile. */
export async function findLostPhoto(keep: (photo: LostPhoto) => void) {
  const note = earlierNote()
  if (!note) return
  const picture = await findPictureSince(note.openedAt)
  if (picture) {
    const { name, size, mtime, uri } = picture
    const path = tempPath(name)
    await copyFile(uri, path)
    keep({ path, name, size, takenAt: mtime, waitsFor: note.waitsFor })
  }
  if (readNote()?.openedAt === note.openedAt) storage.remove(KEY)
  if (picture) await removeFile(picture.uri)
}
