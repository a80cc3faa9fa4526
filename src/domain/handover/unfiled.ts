import { toImageUrlList } from '@/domain/files/imageUrlUtils'
import { objectKeyOf } from '@/domain/files/objectStore'
import { toText } from '@/domain/values'
import { tr } from '@/locales'
import { PICK_UP_PHOTO_FIELDS } from './pickUp'
import type { PickUpForm } from './types'

/**
 * What a draft holds that its order's stored record lacks: it was added after a send that got no reply, or a
 * colleague has filed the pick-up meanwhile. Null when there is nothing.
 */
export function findUnfiled(draft: PickUpForm, record: PickUpForm) {
  const additions: Partial<PickUpForm> = {}
  const contents: string[] = []

  const photos = PICK_UP_PHOTO_FIELDS.flatMap((field) => {
    const filed = toImageUrlList(record[field])
    // By its key, since the server may sign an address anew at each read.
    const filedKeys = filed.map(objectKeyOf)
    const added = toImageUrlList(draft[field]).filter((url) => !filedKeys.includes(objectKeyOf(url)))
    if (added.length > 0) additions[field] = [...filed, ...added]
    return added
  })
  if (photos.length > 0) contents.push(`${tr('照片')} ×${photos.length}`)

  const [filed, typed] = [toText(record.remark), toText(draft.remark)]
  if (!filed.includes(typed)) {
    additions.remark = typed.includes(filed) ? typed : `${filed}\n${typed}`
    contents.push(`${tr('备注')} ${typed}`)
  }
  return contents.length > 0 ? { additions, contents } : null
}
