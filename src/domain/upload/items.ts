import { toImageUrl, toImageUrlList } from '@/domain/files/imageUrlUtils'
import { isWebAddress, objectKeyOf, withoutQuery } from '@/domain/files/objectStore'
import { isRecord } from '@/domain/values'

/** One tile of the photo uploader. */
export interface UploadItem {
  id: string
  status: 'processing' | 'waiting' | 'uploading' | 'success' | 'error'
  progress: number
  /** What the tile shows and what is uploaded: the chosen file, then the processed one. */
  previewUrl: string
  /** The chosen file's own name; empty for a photo that came from the form. */
  fileName: string
  url: string
  key: string
  isRemote: boolean
  errorMessage: string
  /** Where a photo came from, until it is ready to be sent: stamped, where the form wants that. */
  unprepared?: 'camera' | 'album'
  /** What the stamp says of a photo that was not taken just now. */
  taken?: { timeText: string; nickname: string }
  /** The position in the form's field, from the moment the form holds this photo. */
  parentIndex?: number
  taskId?: string
}

/** One address in the form's field. */
export interface ParentEntry {
  index: number
  url: string
  previewUrl: string
}

export function parentEntriesOf(fileList: unknown): ParentEntry[] {
  const entries = new Map<string, ParentEntry>()
  for (const [index, value] of [fileList].flat().entries()) {
    const previewUrl = isRecord(value) && toImageUrl(value.previewUrl)
    for (const url of toImageUrlList(value)) {
      if (!entries.has(url)) entries.set(url, { index, url, previewUrl: previewUrl || url })
    }
  }
  return [...entries.values()]
}

/** The tile of a photo that has just been chosen. */
export const chosenItem = (id: string, previewUrl: string, fileName: string): UploadItem => ({
  id,
  status: 'processing',
  progress: 0,
  previewUrl,
  fileName,
  url: '',
  key: '',
  isRemote: false,
  errorMessage: '',
})

/** The tile of a photo that the form holds at `parentIndex`. */
export const storedItem = (url: string, parentIndex: number): UploadItem => ({
  id: `external-${url}`,
  status: 'success',
  progress: 100,
  previewUrl: url,
  fileName: '',
  url,
  key: '',
  isRemote: true,
  errorMessage: '',
  parentIndex,
})

/** The form's photos in its order. Those that it has not taken (yet) keep their places among them. */
export function mergeWithParent(items: UploadItem[], entries: ParentEntry[]): UploadItem[] {
  const merged = entries.map(({ index, url, previewUrl }, place): UploadItem => {
    const earlier = items.find((item) => toImageUrl(item.url) === url)
    return {
      ...storedItem(url, index),
      ...(earlier && { id: earlier.id, fileName: earlier.fileName }),
      // A photo taken here goes on showing its local file.
      previewUrl: earlier && !isWebAddress(earlier.previewUrl) ? earlier.previewUrl : previewUrl,
      key: earlier?.key || objectKeyOf(url) || `external-${place}`,
    }
  })
  const isUntaken = (item: UploadItem) =>
    item.parentIndex === undefined && !entries.some(({ url }) => url === toImageUrl(item.url))
  let place = merged.length
  for (const item of [...items].reverse()) {
    const takenAt = merged.findIndex(({ id }) => id === item.id)
    if (takenAt >= 0) place = takenAt
    else if (isUntaken(item)) merged.splice(place, 0, item)
  }
  return merged
}

/** The position in the form's field at which a tile belongs that is not in it yet; none at its end. */
export const placeInParent = (items: UploadItem[], item: UploadItem) =>
  items.slice(items.indexOf(item)).find(({ parentIndex }) => parentIndex !== undefined)?.parentIndex

/** The extension of a chosen photo, with its dot. */
export const photoExtension = (name: string) =>
  /\.[a-z0-9]+$/.exec(withoutQuery(name).toLowerCase())?.[0] ?? '.jpeg'

export const photoFolder = (formType: string) => `images/${formType.replace(/[^\w-]/g, '') || 'common'}`
