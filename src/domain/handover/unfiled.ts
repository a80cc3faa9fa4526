import { toImageUrlList } from '@/domain/files/imageUrlUtils'
import { includesFile } from '@/domain/files/objectStore'
import { toNumber, toText } from '@/domain/values'
import { labelled, t, tr } from '@/locales'
import { PICK_UP_PHOTO_FIELDS } from './pickUp'
import { getPayLine } from './recordTexts'
import type { PickUpForm } from './types'

const moneyOf = ({ totalMoney, payDetails }: PickUpForm) => [
  labelled(t('handover.amount_due'), `${toNumber(totalMoney)}JPY`),
  ...payDetails
    .filter(({ amount }) => toNumber(amount))
    .map(({ amount, ...entry }) => getPayLine({ ...entry, amount: toNumber(amount), currency: 'JPY' }))
    .sort(),
]

/**
 * What a draft holds that its order's stored record lacks: it was added after a send that got no reply, or a
 * colleague has filed the pick-up meanwhile. Null when there is nothing. Money is only named, since that of the
 * record may be what the colleague has taken, and so are photos that were still on their way.
 */
export function findUnfiled(draft: PickUpForm, record: PickUpForm, hasUnsentPhotos = false) {
  const additions: Partial<PickUpForm> = {}
  const contents: string[] = []

  const photos = PICK_UP_PHOTO_FIELDS.flatMap((field) => {
    const filed = toImageUrlList(record[field])
    const added = toImageUrlList(draft[field]).filter((url) => !includesFile(filed, url))
    if (added.length > 0) additions[field] = [...filed, ...added]
    return added
  })
  if (photos.length > 0) contents.push(`${tr('照片')} ×${photos.length}`)

  const [filed, typed] = [toText(record.remark), toText(draft.remark)]
  if (!filed.includes(typed)) {
    additions.remark = typed.includes(filed) ? typed : `${filed}\n${typed}`
    contents.push(`${tr('备注')} ${typed}`)
  }
  if (contents.length > 0) contents.unshift(tr('草稿中的以下内容不在记录里，是否添加？'))
  if (hasUnsentPhotos) contents.push('', tr('草稿中有照片未上传，请重新添加'))

  const money = toNumber(draft.totalMoney) > 0 ? moneyOf(draft) : []
  if (money.length > 0 && money.join() !== moneyOf(record).join()) {
    const addOns = draft.pickUpDetails.map(({ equipmentName, num }) => `${equipmentName} ×${num || 1}`)
    contents.push('', tr('草稿中的金额与记录不同，请核对后自行填写：'), ...addOns, ...money)
  }
  return contents.length > 0 ? { additions, contents } : null
}
