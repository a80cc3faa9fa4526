import { withScheme } from '@/domain/files/objectStore'
import { isRecord } from '@/domain/values'
import { fromBase64, readFile } from '@/platform/files'
import { isAppRuntime } from '@/platform/runtime'
import { isStatusCodeSuccess } from './steps'

/** The local path in a text or in a chooser's record; empty for a web, data or object address. */
export function extractLocalPath(value: unknown): string {
  const path = isRecord(value) ? value.path || value.tempFilePath : value
  return typeof path === 'string' && !/^(https?|data|blob):/i.test(path) ? path : ''
}

/** @public */
export const readFileAsArrayBuffer = async (path: string) => (await readFile(path)).arrayBuffer()

/** @public */
export const base64ToArrayBuffer = (text: string) => fromBase64(text).arrayBuffer()

/** In the app, the bytes behind a value that names a local file; otherwise the value itself. @public */
export async function normalizeUploadBody(value: unknown): Promise<unknown> {
  const path = isAppRuntime && extractLocalPath(value)
  return path ? readFileAsArrayBuffer(path) : value
}

interface StoreReply {
  statusCode?: number
  url?: string
  Location?: string
}

/** The address of the object that a reply of the store tells of. @public */
export const buildRemoteUrl = (reply?: StoreReply) =>
  reply?.url || (reply?.Location ? withScheme(reply.Location) : '')

/** @public */
export const isUploadSuccess = (reply?: StoreReply) =>
  isStatusCodeSuccess(reply?.statusCode) || buildRemoteUrl(reply) !== ''

/** @public */
export const getParallelLimit = () => (isAppRuntime ? 3 : 6)

const UNITS = ['Bytes', 'KB', 'MB', 'GB']

/** @public */
export function formatBytes(bytes: number, decimals = 2): string {
  const power = bytes < 1 ? 0 : Math.min(UNITS.length - 1, Math.floor(Math.log2(bytes) / 10))
  return `${Number((bytes / 1024 ** power).toFixed(decimals))} ${UNITS[power]}`
}
