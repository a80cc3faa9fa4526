import { DAY_MS, formatDate } from '@/domain/dates'
import type { UploadItem } from '@/domain/upload/items'
import { isRecord, toArray } from '@/domain/values'
import { DOCUMENTS, listFiles, releaseTempFile, removeFile } from '@/platform/files'
import { findLostPhoto, type LostPhoto } from '@/platform/media'
import { isNative } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { cache, warnOfLoss } from '../cache'

/** Where stamped photos lie until their form has closed. */
export const STAMPED_FOLDER = `${DOCUMENTS}watermark_cache/`
const KEY = 'unsent_files'
/** Of a file without a draft, such as a first photo that the app was closed behind. The others last as long as theirs. */
const LIFETIME_MS = DAY_MS

/** The form and the field that a file is for, and who fills it in. */
export interface FilePlace {
  draftKey: string
  field: string
  nickname: string
}

/** A photo, or the data address of a signature, that is on its way to the object store. */
export interface UnsentFile extends Pick<UploadItem, 'unprepared' | 'taken'> {
  path: string
  name: string
  /** Among the field's photos; at their end without one. */
  place?: number
}

interface WaitingFile extends UnsentFile {
  waitsFor: FilePlace
  since: number
}

const readWaiting = () => toArray<WaitingFile>(storage.get(KEY))
const isExpired = ({ since, waitsFor }: WaitingFile) =>
  since < Date.now() - LIFETIME_MS && !cache.get(waitsFor.draftKey)

function drop(isDue: (file: WaitingFile) => boolean) {
  const files = readWaiting()
  const due = files.filter(isDue)
  if (due.length === 0) return
  storage.set(
    KEY,
    files.filter((file) => !due.includes(file)),
  )
  for (const { path } of due) releaseTempFile(path)
}

/** The app may end before they are stored: until then they wait for their form, in place of those of `before`. */
export function keepUnsent(waitsFor: FilePlace | undefined, files: UnsentFile[], before: UnsentFile[] = []) {
  const others = readWaiting().filter(({ path }) => !before.some((file) => file.path === path))
  const waiting = waitsFor ? files.map((file) => ({ ...file, waitsFor, since: Date.now() })) : []
  storage.set(KEY, [...others, ...waiting], warnOfLoss)
}

function keepLostPhoto({ path, name, takenAt, waitsFor }: LostPhoto) {
  if (!isRecord(waitsFor)) return releaseTempFile(path)
  const place = waitsFor as unknown as FilePlace
  const taken = { timeText: formatDate(new Date(takenAt), true), nickname: place.nickname }
  keepUnsent(place, [{ path, name, unprepared: 'camera', taken }])
}

/** Those that the app has ended over, unless they still wait for their form. In a browser another tab may show them. */
async function removeLeftPhotos() {
  const end = isNative ? performance.timeOrigin : Date.now() - LIFETIME_MS
  for (const { path, modifiedAt } of await listFiles(STAMPED_FOLDER))
    if (modifiedAt < end && !isUnsent(path)) await removeFile(path)
}

async function recover() {
  drop(isExpired)
  await findLostPhoto(keepLostPhoto)
  await removeLeftPhotos()
}

let recovery: Promise<void> | undefined

/** Once a launch: keeps the photo that Android closed the app behind for its form, or removes one without a form. */
export const recoverLostPhoto = () =>
  (recovery ??= recover().catch((error: unknown) => console.warn('[upload] no photo was recovered', error)))

/** For a draft that is gone, and all that has waited for it since before `time`. */
export const dropUnsent = (draftKey: string, time = Infinity) =>
  drop(({ waitsFor, since }) => waitsFor.draftKey === draftKey && since < time)

/** Those of one field, or of the whole form. */
export const findUnsent = (draftKey: string, field?: string): UnsentFile[] =>
  readWaiting().filter(
    ({ waitsFor }) => waitsFor.draftKey === draftKey && (!field || waitsFor.field === field),
  )

export const isUnsent = (path: string) => readWaiting().some((file) => file.path === path)
