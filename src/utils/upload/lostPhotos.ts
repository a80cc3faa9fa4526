import { DAY_MS, formatDate } from '@/domain/dates'
import { isRecord, toArray } from '@/domain/values'
import { releaseTempFile } from '@/platform/files'
import { findLostPhoto, type LostPhoto } from '@/platform/media'
import { storage } from '@/platform/storage'

const KEY = 'lost_photos'
/** As long as a draft. */
const LIFETIME_MS = DAY_MS

/** The form and the field that a photo is taken for, and by whom. */
export interface PhotoPlace {
  draftKey: string
  field: string
  nickname: string
}

type WaitingPhoto = LostPhoto & { waitsFor: PhotoPlace }

const readWaiting = () => toArray<WaitingPhoto>(storage.get(KEY))

function takeOut(isWanted: (photo: WaitingPhoto) => boolean) {
  const photos = readWaiting()
  const wanted = photos.filter(isWanted)
  if (wanted.length > 0)
    storage.set(
      KEY,
      photos.filter((photo) => !wanted.includes(photo)),
    )
  return wanted
}

function keep(found: LostPhoto) {
  if (isRecord(found.waitsFor)) storage.set(KEY, [...readWaiting(), found])
  else releaseTempFile(found.path)
}

async function recover() {
  for (const { path } of takeOut(({ takenAt }) => takenAt < Date.now() - LIFETIME_MS)) releaseTempFile(path)
  await findLostPhoto(keep)
}

let recovery: Promise<void> | undefined

/** Once a launch: keeps the photo that Android closed the app behind for its form, or removes one without a form. */
export const recoverLostPhotos = () =>
  (recovery ??= recover().catch((error: unknown) => console.warn('[upload] no photo was recovered', error)))

/** Removes the photos that wait for a draft which is gone. */
export function dropLostPhotos(draftKey: string) {
  for (const { path } of takeOut(({ waitsFor }) => waitsFor.draftKey === draftKey)) releaseTempFile(path)
}

/** Hands over the photos that wait for a field, with what their stamp has to say. */
export function takeLostPhotos(draftKey: string, field: string) {
  const own = takeOut(({ waitsFor }) => waitsFor.draftKey === draftKey && waitsFor.field === field)
  return own.map(({ takenAt, waitsFor, ...file }) => ({
    ...file,
    taken: { timeText: formatDate(new Date(takenAt), true), nickname: waitsFor.nickname },
  }))
}
