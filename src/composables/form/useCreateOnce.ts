import { useIsOpen } from '@/composables/useIsOpen'
import { clockMs, formatDate } from '@/domain/dates'
import { objectKeyOf } from '@/domain/files/objectStore'
import { isStanding, type FormRecord } from '@/domain/form/record'
import { isSame } from '@/domain/sameContent'
import { isBlank, isRecord, splitAddresses } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { attempt, tellFailure } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { cache } from '@/utils/cache'
import { serverNow } from '@/utils/clock'
import { isUnanswered, quietly, type CallOptions } from '@/utils/request'

export interface CreateApi<Form> {
  add: (record: Form) => Promise<unknown>
  list?: (query: object, options?: CallOptions) => Promise<{ rows: Form[] }>
}

/** A reopened draft is looked for among the filed records, and whoever taps submit meanwhile waits for that. */
const LOOKUP_TIMEOUT_MS = 5000
/** As long as the longest draft from which the same form could be sent again. */
const TRY_LIFETIME_SECONDS = 30 * 86_400
const MOST_TRIES = 10

type Test = (record: FormRecord) => boolean

function uploadsIn(value: unknown): string[] {
  if (typeof value === 'string') {
    const urls = splitAddresses(value).filter((url) => url.includes('/images/'))
    return urls.map(objectKeyOf)
  }
  return typeof value === 'object' && value ? Object.values(value).flatMap(uploadsIn) : []
}

/** Whether a record can be what was sent. The server sets the time and the plate, and fills in what was blank. */
function isMadeOf({ createTime: _time, carNumber: _plate, ...body }: FormRecord, record: FormRecord) {
  const sent = Object.entries(body).filter(([, value]) => !isBlank(value))
  return isSame({ ...record, ...Object.fromEntries(sent) }, record)
}

/**
 * A create that got no answer may have been stored all the same, and the server takes no key against repeats.
 * Every upload has an address of its own, so the next try first looks for a record that holds one of ours. Without one
 * it looks for all that was sent, and only while nothing has changed.
 * `inherited` is what the form was copied from; its uploads prove nothing.
 */
export function useCreateOnce<Form extends object>(api: CreateApi<Form>, inherited: () => Form | null) {
  // On the phone rather than in memory: the app can be killed while it waits for the reply.
  const key = `unconfirmed-${usePage().path}`
  const isOpen = useIsOpen()
  /** What was sent from here last: each may have been stored. */
  const tries = (): FormRecord[] => [cache.get(key)].flat().filter(isRecord)
  /** By the clock that is behind: some records keep the phone's time. */
  const openedAt = clockMs(formatDate(new Date(Math.min(Date.now(), serverNow())), true))

  function note(latest: object[]) {
    if (latest.length > 0) cache.set(key, latest.slice(-MOST_TRIES), TRY_LIFETIME_SECONDS)
    else cache.remove(key)
  }

  /**
   * `isOurs` tells what this form was sent as before: it shares an upload with it. A form without one can only be told
   * by its order and car, which proves nothing of a record.
   */
  function identify(body: Form & FormRecord) {
    const borrowed = uploadsIn(inherited())
    const own = uploadsIn(body).filter((upload) => !borrowed.includes(upload))
    const hasUpload = own.length > 0
    const subjectOf = ({ orderId, carId }: FormRecord) => [orderId, carId].join()
    const isOurs = (other: FormRecord) =>
      hasUpload
        ? uploadsIn(other).some((upload) => own.includes(upload))
        : uploadsIn(other).length === 0 && subjectOf(other) === subjectOf(body)
    return { hasUpload, isOurs }
  }

  async function find({ orderId, carId }: FormRecord, isOurs: Test, options: CallOptions) {
    const query = { ...(orderId ? { orderId } : { carId }), pageNum: 1, pageSize: 50 }
    const { rows } = (await api.list?.(query, options)) ?? { rows: [] }
    return rows.some((row: FormRecord) => isOurs(row) && isStanding(row))
  }

  /** A lookup that the server refuses finds nothing: a rare duplicate is better than a locked form. */
  async function isStored(earlier: FormRecord, isOurs: Test) {
    const isSameSession = noteSession()
    const found = await attempt(find(earlier, isOurs, { silentErrorToast: true }))
    if (found.ok) return found.value
    if (!isSameSession()) throw found.error
    if (!isUnanswered(found.error)) return false
    showToast(tr('无法确认上次是否已提交，请稍后重试'), { mask: true, duration: 3000 })
    throw found.error
  }

  /** For a draft that is taken up again: the app may have ended between its submit and the reply. */
  async function wasFiled(draft: Form): Promise<boolean> {
    const { hasUpload, isOurs } = identify(draft)
    const lookup = { ...quietly, timeout: LOOKUP_TIMEOUT_MS }
    const found = hasUpload ? await attempt(find(draft, isOurs, lookup)) : undefined
    if (!isOpen()) return false
    if (found?.value) showToast(tr('此前填写的内容已提交，请在记录中核对'), { duration: 3000 })
    else if (!found?.ok && tries().some(isOurs)) showToast(tr('未收到答复，可能已创建，请先查看列表'))
    return !!found?.value
  }

  /** An earlier try may have been stored without an answer. Gives false if what was typed since is not in it. */
  async function create(body: Form & FormRecord): Promise<boolean> {
    const { hasUpload, isOurs } = identify(body)
    const earlier = tries().filter(isOurs)
    const noteOurs = (ours: object[]) => note([...tries().filter((other) => !isOurs(other)), ...ours])
    const isRepeat = (other: object) => JSON.stringify(other) === JSON.stringify(body)

    /** By this user: a colleague may file the same. */
    const isMadeSince = (record: FormRecord) =>
      (record.createTime === body.createTime || clockMs(record.createTime) >= openedAt) &&
      isMadeOf({ ...body, nickName: useUserStore().nick }, record)
    if (!hasUpload && earlier.some(isRepeat) && (await isStored(body, isMadeSince))) {
      noteOurs([])
      return true
    }
    if (hasUpload && earlier[0] && (await isStored(earlier[0], isOurs))) {
      const isWhole = earlier.every(isRepeat)
      if (!isWhole) showToast(tr('记录已提交，但之后的修改未能保存'), { mask: true, duration: 3000 })
      return isWhole
    }

    const isSameSession = noteSession()
    if (!earlier.some(isRepeat)) noteOurs([...earlier, body])
    const added = await attempt(api.add(body))
    if (added.ok) {
      // With an upload it stays known: the same form may lie open on another page, or have been opened anew meanwhile.
      noteOurs(hasUpload ? [body] : [])
      return true
    }
    // The answer to an ended sign-in is dropped unread, so it says nothing either.
    if (!isUnanswered(added.error) && isSameSession()) noteOurs(earlier)
    // Without an upload a later form would not know the record for ours, so its user has to look.
    else if (!hasUpload) tellFailure(added, tr('未收到答复，可能已创建，请先查看列表'), 'all')
    throw added.error
  }

  return { create, wasFiled }
}
