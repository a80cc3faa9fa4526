import { chooseSide } from '../runtime'
import { platformText } from '../texts'
import { browserStore } from './browser'
import { DOCUMENTS, isLocalFile, normalizePath, tempPath, TEMPORARY } from './paths'
import type { FileEntry, FileStore, FileUrl } from './types'

export { fromBase64, toDataUrl } from './encoding'
export { baseName, DOCUMENTS, folderOf, isLocalFile, tempPath, uniqueName } from './paths'
export type { FileEntry } from './types'

const store = chooseSide<FileStore>({
  browser: () => browserStore,
  native: async () => (await import('./native')).nativeStore,
})

const asFolder = (path: string) => normalizePath(path).replace(/\/+$/, '')

/** What the web view or a plug-in says of a file would mean nothing to the user. */
function explainUnreadable(cause: unknown): never {
  throw new Error(platformText('unreadable'), { cause })
}

/** The content of a local file, or of any address that the web view can fetch. */
export async function readFile(path: string, request?: RequestInit): Promise<Blob> {
  if (isLocalFile(path)) return (await store()).read(normalizePath(path)).catch(explainUnreadable)
  const response = await fetch(path, request)
  if (!response.ok) throw new Error(`Fetch file failed: ${response.status}`)
  return response.blob()
}

const START_LENGTH = 1024

/**
 * Whether a local file begins as `test` wants it, which gets a character for each byte. One that cannot be
 * read passes: that says nothing about what it holds.
 */
export async function beginsAs(path: string, test: (start: string) => boolean): Promise<boolean> {
  try {
    const start = await (await store()).readStart(normalizePath(path), START_LENGTH)
    return test(new TextDecoder('latin1').decode(await start.arrayBuffer()))
  } catch (error) {
    console.warn('[files] could not read the start of', path, error)
    return true
  }
}

/** Its message is for the user. */
export class StorageFullError extends Error {}

function explainFull(error: unknown): never {
  const isFull = /ENOSPC|out of space|QuotaExceeded/i.test(String(error))
  throw isFull ? new StorageFullError(platformText('storageFull')) : error
}

/** Makes the folders on the way, as `copyFile` does. */
export const writeFile = async (path: string, content: Blob) =>
  (await store()).write(normalizePath(path), content).catch(explainFull)

export const copyFile = async (from: string, to: string) =>
  (await store()).copy(normalizePath(from), normalizePath(to)).catch(explainFull)

/** Nothing for a file that is missing or cannot be asked about, which no caller could use either. */
export const getFileInfo = async (path: string): Promise<FileEntry | undefined> =>
  (await store()).stat(normalizePath(path)).catch(() => undefined)

/** Every file below a folder of the documents, at any depth; none for a missing folder. */
export const listFiles = async (folder: string) => (await store()).list(asFolder(folder))

/** With the folders on the way; one that exists is no failure. */
export const makeFolder = async (folder: string) => (await store()).makeFolder(asFolder(folder))

/** A missing file is no failure, nor is a missing folder for `removeFolder`. */
export const removeFile = async (path: string) => (await store()).remove(normalizePath(path))

export const removeFolder = async (folder: string) => (await store()).removeFolder(asFolder(folder))

/** The path as other native services know it; unchanged in a browser. */
export const toDevicePath = async (path: string) => (await store()).devicePath(normalizePath(path))

/** Something an element can load; an address that is no local file comes back as it is. */
export const openFileUrl = async (path: string): Promise<FileUrl> =>
  isLocalFile(path) ? (await store()).openUrl(normalizePath(path)) : { url: path, release() {} }

/** Resolves the new file's path, which has the extension of `fileName`. */
export async function writeTempFile(content: Blob, fileName: string): Promise<string> {
  const path = tempPath(fileName)
  await writeFile(path, content)
  return path
}

/** Frees a temporary file in the background. Any other path is left alone. */
export function releaseTempFile(path: string) {
  if (!path.startsWith(TEMPORARY)) return
  removeFile(path).catch((error: unknown) => console.warn('[files] could not release', path, error))
}

/** Keeps a temporary file for good, under the path that it resolves. */
export async function saveFile(path: string): Promise<string> {
  const savedPath = tempPath(path).replace(TEMPORARY, `${DOCUMENTS}saved/`)
  await copyFile(path, savedPath)
  releaseTempFile(path)
  return savedPath
}
