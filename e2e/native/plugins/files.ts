/*
 * Holds the phone's storage in memory and serves it in two ways: to the app's `Filesystem` calls,
 * and to the web view through a page route. Both turn what they are given into an absolute,
 * decoded path, which is the key of the maps. Tests and the other plug-ins work on the same
 * `Disk`, so a file that one of them writes is seen by the rest.
 */
import { posix } from 'node:path'
import { Rejection, type Bridge } from '../bridge.ts'

const APP_FOLDER = '/data/user/0/app'
export const folders = { DATA: `${APP_FOLDER}/files`, CACHE: `${APP_FOLDER}/cache` }
const FILE_ROUTE = '/_capacitor_file_'
const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
}

interface Place {
  path: string
  directory?: keyof typeof folders
  recursive?: boolean
}

const pathOf = ({ path, directory }: Place) =>
  posix.resolve(directory ? folders[directory] : '/', decodeURI(path.replace(/^file:\/\//, '')))
const uriOf = (path: string) => `file://${encodeURI(path)}`

const missing = (path: string) => new Rejection(`File at '${path}' does not exist.`, 'OS-PLUG-FILE-0008')

/** The phone's storage, in memory. */
export class Disk {
  readonly files = new Map<string, Buffer>()
  readonly changedAt = new Map<string, number>()
  readonly folders = new Set(Object.values(folders))
  /** For how many more files. */
  room = Infinity

  read(uri: string) {
    const content = this.files.get(pathOf({ path: uri }))
    if (!content) throw missing(uri)
    return content
  }

  write(uri: string, content: Buffer, { recursive = true } = {}) {
    const path = pathOf({ path: uri })
    if (recursive) this.makeFolder(posix.dirname(path))
    if (!this.folders.has(posix.dirname(path)))
      throw new Rejection('Missing parent directory', 'OS-PLUG-FILE-0011')
    // Overwriting uses up room as well. With `room = 1` one write passes and the next is rejected;
    // `Infinity` stays what it is when counted down.
    if (this.room-- <= 0)
      throw new Rejection(
        "'writeFile' failed with: write failed: ENOSPC (No space left on device)",
        'OS-PLUG-FILE-0013',
      )
    this.files.set(path, content)
    this.changedAt.set(path, Date.now())
    return path
  }

  makeFolder(path: string) {
    // Adds the folder and its parents up to the root. The path must be absolute, because the
    // parents of a relative one end at `.` and the loop would not.
    for (let folder = path; folder !== '/'; folder = posix.dirname(folder)) this.folders.add(folder)
  }

  /** Every file below the folder. */
  list(folder = '') {
    // The slash keeps `/cache` from matching `/cache2`, and makes the default folder match every
    // absolute path. The order is that of the first write.
    return [...this.files.keys()].filter((path) => path.startsWith(`${folder}/`))
  }
}

export async function fakeFilesystem(bridge: Bridge) {
  const disk = new Disk()

  function stat(path: string) {
    const content = disk.files.get(path)
    if (!content && !disk.folders.has(path)) throw missing(path)
    const type = content ? 'file' : 'directory'
    return {
      name: posix.basename(path),
      type,
      size: content?.length ?? 0,
      mtime: disk.changedAt.get(path) ?? Date.now(),
      uri: uriOf(path),
    }
  }

  function write(place: Place, content: Buffer) {
    // Encoded again because `Disk.write` decodes what it gets, and a name that holds a percent
    // sign would change. Unlike there, missing parents are made here only on request.
    return { uri: uriOf(disk.write(uriOf(pathOf(place)), content, { recursive: place.recursive ?? false })) }
  }

  bridge.register('Filesystem', {
    getUri: (place: Place) => ({ uri: uriOf(pathOf(place)) }),
    stat: (place: Place) => stat(pathOf(place)),
    readFile: ({ length, ...place }: Place & { length: number }) => ({
      data: disk
        .read(uriOf(pathOf(place)))
        .subarray(0, length)
        .toString('base64'),
    }),
    writeFile: (file: Place & { data: string }) => write(file, Buffer.from(file.data, 'base64')),
    // Reading first means that a file must exist before it can be appended to.
    appendFile: (file: Place & { data: string }) =>
      write(file, Buffer.concat([disk.read(uriOf(pathOf(file))), Buffer.from(file.data, 'base64')])),
    copy: ({ from, to }: { from: string; to: string }) => write({ path: to }, disk.read(from)),
    deleteFile(place: Place) {
      if (!disk.files.delete(pathOf(place))) throw missing(place.path)
    },
    mkdir(place: Place) {
      if (disk.folders.has(pathOf(place)))
        throw new Rejection('Directory already exists', 'OS-PLUG-FILE-0010')
      disk.makeFolder(pathOf(place))
    },
    readdir(place: Place) {
      const folder = pathOf(place)
      if (!disk.folders.has(folder)) throw missing(folder)
      // Direct children only; what lies deeper belongs to its own folder's listing.
      const entries = [...disk.folders, ...disk.files.keys()].filter((path) => posix.dirname(path) === folder)
      return { files: entries.map(stat) }
    },
    rmdir(place: Place) {
      const folder = pathOf(place)
      if (!disk.folders.delete(folder)) throw missing(folder)
      // A folder goes with all that is below it, whether or not the call says `recursive`.
      for (const path of disk.list(folder)) disk.files.delete(path)
      for (const path of disk.folders) if (path.startsWith(`${folder}/`)) disk.folders.delete(path)
    },
  })

  // The shell's local server, through which the web view reads a file.
  await bridge.page.route(`**${FILE_ROUTE}/**`, (route) => {
    const path = new URL(route.request().url()).pathname.slice(FILE_ROUTE.length)
    const body = disk.files.get(pathOf({ path }))
    return route.fulfill(body ? { body, contentType: contentTypes[posix.extname(path)] } : { status: 404 })
  })
  return disk
}
