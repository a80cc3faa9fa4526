import { Capacitor } from '@capacitor/core'
import { Directory, Filesystem, type FileInfo } from '@capacitor/filesystem'
import { fromBase64, toBase64 } from './encoding'
import { baseName, DOCUMENTS, folderOf, TEMPORARY } from './paths'
import type { FileEntry, FileStore } from './types'

/** The bridge carries bytes as Base64 text, so large files cross it in pieces. */
const PIECE_SIZE = 3 * 1024 * 1024
const FILE_NOT_FOUND = 'OS-PLUG-FILE-0008'

function locate(path: string): { path: string; directory?: Directory } {
  if (path.startsWith(DOCUMENTS)) return { path, directory: Directory.Data }
  if (path.startsWith(TEMPORARY)) return { path, directory: Directory.Cache }
  return { path }
}

function ignoreMissing(error: unknown): undefined {
  if (!(error instanceof Object && 'code' in error && error.code === FILE_NOT_FOUND)) throw error
}

const toEntry = (path: string, { size, mtime }: FileInfo): FileEntry => ({
  path,
  name: baseName(path),
  size,
  modifiedAt: mtime,
})

async function devicePath(path: string) {
  const { directory } = locate(path)
  return directory ? (await Filesystem.getUri({ path, directory })).uri : path
}

/** Asked for each time: iOS moves the app's folders with every update. */
const webUrl = async (path: string) => Capacitor.convertFileSrc(await devicePath(path))

async function list(folder: string): Promise<FileEntry[]> {
  const listing = await Filesystem.readdir(locate(folder)).catch(ignoreMissing)
  const entries = (listing?.files ?? []).map((file) => {
    const path = `${folder}/${file.name}`
    return file.type === 'directory' ? list(path) : [toEntry(path, file)]
  })
  return (await Promise.all(entries)).flat()
}

async function makeFolder(folder: string) {
  try {
    await Filesystem.mkdir({ ...locate(folder), recursive: true })
  } catch (error) {
    // The plug-in also refuses a folder that is there already.
    await Filesystem.stat(locate(folder)).catch(() => Promise.reject(error))
  }
}

export const nativeStore: FileStore = {
  async read(path) {
    const response = await fetch(await webUrl(path))
    // iOS serves local media without an HTTP status.
    if (response.status >= 400) throw new Error(`File not found: ${path}`)
    return response.blob()
  },
  async readStart(path, length) {
    const { data } = await Filesystem.readFile({ ...locate(path), length })
    return typeof data === 'string' ? fromBase64(data) : data
  },
  async write(path, content) {
    const pieceAt = (offset: number) => toBase64(content.slice(offset, offset + PIECE_SIZE))
    await Filesystem.writeFile({ ...locate(path), data: await pieceAt(0), recursive: true })
    for (let offset = PIECE_SIZE; offset < content.size; offset += PIECE_SIZE) {
      await Filesystem.appendFile({ ...locate(path), data: await pieceAt(offset) })
    }
  },
  async copy(from, to) {
    await makeFolder(folderOf(to))
    await Filesystem.copy({ from: await devicePath(from), to: await devicePath(to) })
  },
  stat: async (path) => toEntry(path, await Filesystem.stat(locate(path))),
  list,
  makeFolder,
  remove: (path) => Filesystem.deleteFile(locate(path)).catch(ignoreMissing),
  removeFolder: (folder) => Filesystem.rmdir({ ...locate(folder), recursive: true }).catch(ignoreMissing),
  openUrl: async (path) => ({ url: await webUrl(path), release() {} }),
  devicePath,
}
