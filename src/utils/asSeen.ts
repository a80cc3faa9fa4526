import { toRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from './attempt'
import { pause } from './pause'

type Reading = object | null | undefined

/** Longer than a second, since a server's time may be told in seconds. */
const READ_AGAIN_MS = 1100

/** Who changed it last, and when, is no part of what is decided. A photo's address may be signed anew at each read. */
const contentOf = (record: Reading, field: string) =>
  JSON.stringify({ [field]: toRecord(record)[field] }, (name, value) =>
    /^update(By|Time)$/.test(name) ? undefined : value,
  ).replace(/(https?:[^\s,"?]+)\?[^\s,"]*sign[^\s,"]*/gi, '$1')

const changesBetween = (before: Reading, after: Reading) =>
  Object.keys({ ...before, ...after }).filter((field) => contentOf(before, field) !== contentOf(after, field))

/**
 * Tells whether a record still is as it was seen. A field that changes once more within a moment is nobody's edit but
 * the server's own, such as a counter, and would otherwise refuse the record for ever.
 */
export async function hasSameContent(seen: object, current: object, readAgain: () => Promise<Reading>) {
  const changed = changesBetween(seen, current)
  if (changed.length === 0) return true
  await pause(READ_AGAIN_MS)
  const later = await attempt(readAgain())
  const restless = later.value ? changesBetween(current, later.value) : []
  return changed.every((field) => restless.includes(field))
}

/** A decision holds only for the record on screen. Says so when the server's is another by now. */
export async function isAsSeen(seen: object, current: object, readAgain: () => Promise<Reading>) {
  const isSame = await hasSameContent(seen, current, readAgain)
  if (!isSame) showToast(tr('记录已更新，请确认后重新审核'), { mask: true })
  return isSame
}
