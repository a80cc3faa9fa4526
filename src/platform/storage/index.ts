import { isNative } from '../runtime'
import { browserBackend, type StorageBackend } from './browser'

/** JSON texts, so that values keep their type and no two readers share an object. */
const entries = new Map<string, string>()
let backend: StorageBackend = browserBackend

const removalListeners = new Map<string, () => void>()

/** In a browser, runs when another tab removes the key. */
export const onRemovedElsewhere = (key: string, listener: () => void) =>
  void removalListeners.set(key, listener)

function follow(key: string, text: string | null) {
  if (text !== null) entries.set(key, text)
  else if (entries.delete(key)) removalListeners.get(key)?.()
}

const CHECK_MS = 20

/** Resolves once this tab has heard of what the others have written to the key, or has waited a second for it. */
export async function whenInStep(key: string) {
  for (let checks = 50; checks > 0 && backend.peek; checks--) {
    if (backend.peek(key) === (entries.get(key) ?? null)) return
    await new Promise((resolve) => setTimeout(resolve, CHECK_MS))
  }
}

/** Fills the map before the app mounts. On a phone `secretKeys` live in the system's protected store. */
export async function loadStorage(secretKeys: readonly string[] = []) {
  if (isNative) backend = (await import('./native')).createNativeBackend(secretKeys)
  backend.watch?.(follow)
  try {
    for (const [key, text] of await backend.load()) entries.set(key, text)
  } catch (error) {
    console.warn('[storage] could not be read', error)
  }
}

/** A full or failing store must not break the screen that wrote; the value still holds for this run. */
async function persist(key: string, write: () => Promise<void> | void, onFailed?: () => void) {
  try {
    await write()
  } catch (error) {
    console.warn(`[storage] could not write "${key}"`, error)
    onFailed?.()
  }
}

function get(key: string): unknown {
  const text = entries.get(key)
  if (text === undefined) return undefined
  try {
    return JSON.parse(text)
  } catch {
    // Not written by us: take it as plain text.
    return text
  }
}

/** The stored text or number as text; empty for anything else. */
function getText(key: string): string {
  const value = get(key)
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}

function set(key: string, value: unknown, onFailed?: () => void) {
  if (value === undefined) return remove(key)
  const text = JSON.stringify(value)
  if (entries.get(key) === text) return
  entries.set(key, text)
  void persist(key, () => backend.write(key, text), onFailed)
}

function remove(key: string) {
  entries.delete(key)
  void persist(key, () => backend.remove(key))
}

const keys = () => [...entries.keys()]

function clear() {
  keys().forEach(remove)
}

/** Synchronous key-value storage: a map in memory, written through to the device. */
export const storage = { get, getText, set, remove, keys, clear }
