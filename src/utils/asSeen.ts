import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'

/** Who changed it last, and when, is no part of what is decided. A photo's address may be signed anew at each read. */
const contentOf = (record: object) =>
  JSON.stringify(record, (field, value) => (/^update(By|Time)$/.test(field) ? undefined : value)).replace(
    /(https?:[^\s,"?]+)\?[^\s,"]*sign[^\s,"]*/gi,
    '$1',
  )

export const hasSameContent = (seen: object, current: object) => contentOf(seen) === contentOf(current)

/** A decision holds only for the record on screen. Says so when the server's is another by now. */
export function isAsSeen(seen: object, current: object) {
  const isSame = hasSameContent(seen, current)
  if (!isSame) showToast(tr('记录已更新，请确认后重新审核'), { mask: true })
  return isSame
}
