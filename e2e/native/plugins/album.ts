/*
 * Keeps the phone's photo album on the in-memory disk, where an album is a folder directly below
 * one media folder. The app lists or creates albums, then saves a picture or video under the
 * album's path, which serves as its identifier. A test reads the saved paths back, or has later
 * saves denied.
 */
import { posix } from 'node:path'
import { Rejection, type Bridge } from '../bridge.ts'
import type { Disk } from './files.ts'

const ALBUMS = '/storage/emulated/0/Android/media/app'

export function fakeAlbum(bridge: Bridge, disk: Disk) {
  const saved = () => disk.list(ALBUMS)
  let isClosed = false

  /** The plug-in downloads a web address itself. */
  const read = async (path: string) =>
    /^https?:/.test(path) ? Buffer.from(await (await fetch(path)).arrayBuffer()) : disk.read(path)

  async function save({ path, albumIdentifier = '' }: { path: string; albumIdentifier?: string }) {
    if (isClosed) throw new Rejection('User denied permission request.', 'accessDenied')
    // Saving makes no album by itself: the app has to call `createAlbum` before the first save
    // into it.
    if (!disk.folders.has(albumIdentifier)) throw new Rejection('Album identifier required', 'argumentError')
    // The number counts the files of all albums together, so the first save is `IMG_0` and the
    // next `IMG_1`, whichever album it goes to.
    const name = `IMG_${saved().length}${posix.extname(path)}`
    return { filePath: disk.write(`${albumIdentifier}/${name}`, await read(path)) }
  }

  bridge.register('Media', {
    getAlbums: () => ({
      albums: [...disk.folders]
        .filter((folder) => posix.dirname(folder) === ALBUMS)
        .map((identifier) => ({ identifier, name: posix.basename(identifier) })),
    }),
    createAlbum: ({ name }: { name: string }) => disk.makeFolder(`${ALBUMS}/${name}`),
    savePhoto: save,
    saveVideo: save,
  })
  return {
    saved,
    /** The user has denied it to the app. */
    willBeDenied: () => void (isClosed = true),
  }
}
