import { posix } from 'node:path'
import { Rejection, type Bridge } from '../bridge.ts'
import type { Disk } from './files.ts'

const ALBUMS = '/storage/emulated/0/Android/media/app'

export function fakeAlbum(bridge: Bridge, disk: Disk) {
  const saved = () => disk.list(ALBUMS)

  function save({ path, albumIdentifier = '' }: { path: string; albumIdentifier?: string }) {
    if (!disk.folders.has(albumIdentifier)) throw new Rejection('Album identifier required', 'argumentError')
    const name = `IMG_${saved().length}${posix.extname(path)}`
    return { filePath: disk.write(`${albumIdentifier}/${name}`, disk.read(path)) }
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
  return { saved }
}
