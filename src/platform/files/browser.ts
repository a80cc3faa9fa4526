import { baseName, DOCUMENTS } from './paths'
import type { FileEntry, FileStore } from './types'

interface StoredFile {
  path: string
  content: Blob
  modifiedAt: number
}

const STORE = 'files'
const temporaryFiles = new Map<string, StoredFile>()
let database: Promise<IDBDatabase> | undefined

function openDatabase(): Promise<IDBDatabase> {
  return (database ??= new Promise((resolve, reject) => {
    const request = indexedDB.open('mivoland-files')
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'path' })
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  }))
}

async function transact<Result>(
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  const transaction = (await openDatabase()).transaction(STORE, mode, { durability: 'relaxed' })
  const request = ask(transaction.objectStore(STORE))
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  })
}

const isLasting = (path: string) => path.startsWith(DOCUMENTS)
const below = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`)

const find = async (path: string): Promise<StoredFile | undefined> =>
  isLasting(path) ? transact('readonly', (store) => store.get(path)) : temporaryFiles.get(path)

const toEntry = ({ path, content, modifiedAt }: StoredFile): FileEntry => ({
  path,
  name: baseName(path),
  size: content.size,
  modifiedAt,
})

async function read(path: string) {
  const file = await find(path)
  if (!file) throw new Error(`File not found: ${path}`)
  return file.content
}

async function write(path: string, content: Blob) {
  const file = { path, content, modifiedAt: Date.now() }
  if (isLasting(path)) await transact('readwrite', (store) => store.put(file))
  else temporaryFiles.set(path, file)
}

/** Documents live in IndexedDB, temporary files in memory. */
export const browserStore: FileStore = {
  read,
  readStart: async (path, length) => (await read(path)).slice(0, length),
  write,
  copy: async (from, to) => write(to, await read(from)),
  async stat(path) {
    const file = await find(path)
    return file && toEntry(file)
  },
  async list(folder) {
    return (await transact<StoredFile[]>('readonly', (store) => store.getAll(below(folder)))).map(toEntry)
  },
  async remove(path) {
    if (isLasting(path)) await transact('readwrite', (store) => store.delete(path))
    else temporaryFiles.delete(path)
  },
  // A folder is only the start of its files' paths.
  async makeFolder() {},
  async removeFolder(folder) {
    await transact('readwrite', (store) => store.delete(below(folder)))
  },
  async openUrl(path) {
    const url = URL.createObjectURL(await read(path))
    return { url, release: () => URL.revokeObjectURL(url) }
  },
  devicePath: async (path) => path,
}
