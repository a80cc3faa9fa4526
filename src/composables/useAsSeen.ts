import { toRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'

/** Who changed it last, and when, is no part of what is decided. A photo's address may be signed anew at each read. */
const contentOf = (record: object, field: string) =>
  JSON.stringify({ [field]: toRecord(record)[field] }, (name, value) =>
    /^update(By|Time)$/.test(name) ? undefined : value,
  ).replace(/(https?:[^\s,"?]+)\?[^\s,"]*sign[^\s,"]*/gi, '$1')

const changesBetween = (before: object, after: object) =>
  Object.keys({ ...before, ...after }).filter((field) => contentOf(before, field) !== contentOf(after, field))

/**
 * Tells whether a record that was read again still is as it was seen. A field that is another at each of three
 * readings is nobody's edit but the server's own, such as a counter, and must not refuse the record for ever.
 */
export function useSameContent() {
  let readings: [object, object] | undefined

  return function hasSameContent(seen: object, current: object) {
    const [older, newer] = readings ?? [current, current]
    const restless = changesBetween(newer, current).filter((field) =>
      changesBetween(older, newer).includes(field),
    )
    readings = [readings ? newer : seen, current]
    return changesBetween(seen, current).every((field) => restless.includes(field))
  }
}

/** A decision holds only for the record on screen. Says so when the server's is another by now. */
export function useAsSeen() {
  const hasSameContent = useSameContent()

  return function isAsSeen(seen: object, current: object) {
    const isSame = hasSameContent(seen, current)
    if (!isSame) showToast(tr('记录已更新，请确认后重新审核'), { mask: true })
    return isSame
  }
}
