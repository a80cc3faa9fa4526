import { extensionOf } from '@/domain/files/fileTypes'
import { toText, type Id } from '@/domain/values'
import { DOCUMENTS } from '@/platform/files'

export const CACHE_FOLDER = `${DOCUMENTS}im_files`

const MAX_NAME_BYTES = 255
const MAX_EXTENSION_LENGTH = 32

const FNV_OFFSET = 0x6c62272e07bb014262b821756295c58dn
const FNV_PRIME = 0x1000000000000000000013bn

const bytesOf = (text: string) => new TextEncoder().encode(text)

/** 128-bit FNV-1a: the platform's own digests are asynchronous. */
const digest = (text: string) =>
  bytesOf(text)
    .reduce((hash, byte) => BigInt.asUintN(128, (hash ^ BigInt(byte)) * FNV_PRIME), FNV_OFFSET)
    .toString(16)

/** One entry of one folder: no way up or down, and nothing that a file address would cut off. */
const isPlainName = (name: string) =>
  !/^\.{0,2}$|[/\\?#\p{Cc}]/u.test(name) && bytesOf(name).length <= MAX_NAME_BYTES

/** Ids and names come from other people; one that is no plain name is replaced by its digest. */
export function getCachePath(conversationId: Id, fileId: Id, fileName = ''): string {
  const folders = toText(conversationId)
    .split('/')
    .filter(Boolean)
    .map((folder) => (isPlainName(folder) ? folder : digest(folder)))
  const extension = extensionOf(fileName)
  const ending = isPlainName(extension) && extension.length <= MAX_EXTENSION_LENGTH ? `.${extension}` : ''
  const name = toText(fileId) + ending
  return [CACHE_FOLDER, ...folders, isPlainName(name) ? name : digest(toText(fileId)) + ending].join('/')
}

export const isInCache = (path: string) =>
  path.startsWith(`${CACHE_FOLDER}/`) && path.split('/').every(isPlainName)
