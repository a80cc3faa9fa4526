import { isRecord, parseJson, splitAddresses } from '@/domain/values'
import { appendMogrParam, isHeic, isWebAddress, stripMogrParam, toVirtualHosted } from './objectStore'

/** Where a record may hold its address, in the order they are tried. */
const ADDRESS_MEMBERS = [
  ...['url', 'previewUrl', 'fileUrl', 'fileURL', 'imageUrl', 'src', 'path', 'filePath', 'tempFilePath'],
  ...['ossUrl', 'oss_url', 'remoteUrl', 'downloadUrl', 'value', 'data'],
]
const NESTED_MEMBERS = ['response', 'data', 'result', 'file', 'upload', 'res']

/** One address for one object, whichever style the server wrote it in. */
export const normalizeImageUrl = (value: unknown): string =>
  typeof value === 'string' ? toVirtualHosted(value.trim()) : ''

/** The store's JPEG of a picture, for the web views that cannot draw the original. */
export const toJpegUrl = (url: string) =>
  appendMogrParam(normalizeImageUrl(stripMogrParam(url)), 'imageMogr2/format/jpg')

export const toViewableUrl = (url: string) => (isWebAddress(url) && isHeic(url) ? toJpegUrl(url) : url)

function readText(text: string, visited: Set<object>): string[] {
  const parsed = /^\s*[[{]/.test(text) && parseJson(text)
  if (parsed) return read(parsed, visited)
  const entries = /^\s*data:/i.test(text) ? [text] : splitAddresses(text)
  return entries.length > 1 ? read(entries, visited) : entries.map(normalizeImageUrl)
}

function readRecord(record: Record<string, unknown>, visited: Set<object>): string[] {
  const members = [
    ...ADDRESS_MEMBERS.map((name) => record[name]).filter((member) => !isRecord(member)),
    ...NESTED_MEMBERS.map((name) => record[name]).filter((member) => typeof member === 'object'),
  ]
  for (const member of members) {
    const urls = read(member, visited)
    if (urls.length > 0) return urls
  }
  return []
}

function read(value: unknown, visited: Set<object>): string[] {
  if (typeof value === 'string') return readText(value, visited)
  if (!(value instanceof Object) || visited.has(value)) return []
  visited.add(value)
  if (Array.isArray(value)) return value.flatMap((element) => read(element, visited))
  return isRecord(value) ? readRecord(value, visited) : []
}

/** The distinct addresses in an address, a comma-separated or JSON text, a list or an upload's result. */
export const toImageUrlList = (value: unknown): string[] => [...new Set(read(value, new Set()))]

export const toImageUrl = (value: unknown): string => toImageUrlList(value)[0] ?? ''

/** A shallow copy whose list fields hold lists of addresses and whose single fields hold one. */
export function normalizeFormImageFields<Form extends object>(
  form: Form,
  listFields: readonly string[] = [],
  singleFields: readonly string[] = [],
): Form {
  const fieldsThrough = (names: readonly string[], shape: (value: unknown) => unknown) =>
    Object.fromEntries(names.map((name) => [name, shape(Reflect.get(form, name))]))
  return { ...form, ...fieldsThrough(listFields, toImageUrlList), ...fieldsThrough(singleFields, toImageUrl) }
}
