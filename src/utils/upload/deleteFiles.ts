import { deleteObjects } from '@/api/fileApi'
import { isRecord, toArray } from '@/domain/values'

/** Never rejects: a photo left behind in the store must not fail the save that dropped it. */
export async function deleteMultipleFile({ key }: { key: unknown }) {
  const objects = toArray(key).flatMap((entry) => {
    const object = isRecord(entry) ? entry : { Key: entry }
    const Key = typeof object.Key === 'string' && object.Key.trim()
    return Key ? [{ ...object, Key }] : []
  })
  if (objects.length === 0) return []
  return deleteObjects(objects).catch((error: unknown) => {
    console.warn('[cos-uploader] deleteMultipleFile ignored', error)
    return []
  })
}

/** @public */
export async function deleteFile({ key, Key }: { key?: string; Key?: string }) {
  if (!key && !Key) return true
  return deleteObjects([{ Key: key || Key }]).catch((error: unknown) => {
    console.warn('[cos-uploader] deleteFile ignored', error)
    return true
  })
}
