import { useEventListener } from '@vueuse/core'
import { onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { DAY_MS } from '@/domain/dates'
import { draftKeys, filledIn, isForSameTask, subjectOf } from '@/domain/form/draft'
import { isRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showModal } from '@/platform/feedback'
import { onHide, onShow, onUnload, usePage } from '@/platform/pages'
import { cache } from '@/utils/cache'
import { dropUnsent } from '@/utils/upload/unsentFiles'

/** Between two writes while somebody types. */
const WRITE_PAUSE_MS = 500

export interface DraftOptions<Form> {
  /** What the draft is kept by, made with `draftKey`. The draft moves with it. */
  key: (form: Form) => string | undefined
  /** What is stored, when that is not the form as it stands. */
  pack?: (form: Form) => object
  /** Turns what was stored back into a form. */
  unpack?: (saved: Form) => Form
  onRestored?: (form: Form) => void
  /** Blanks for what the app itself has filled in, so that a mere look leaves no draft. */
  untyped?: () => Partial<Form>
  /** The record is offered what the draft holds beyond it, so a draft that was filed only in part stays. */
  isOfferedToRecord?: boolean
  /** How long it is kept after its form was last on screen, for one whose work takes longer than a day. */
  days?: number
}

export interface DraftPlace {
  /** Where the form is kept as it stands; nowhere while it edits a stored record, or before a car is chosen. */
  key: () => string | undefined
  /** The place whose draft, if there was one, the form has taken up. */
  resumedKey: Readonly<Ref<string | undefined>>
  /** Writes the form at once. A file on its way is worth a draft by itself, which says what the file is for. */
  save: (hasFile: boolean) => void
  /** A new form has only been looked at so far. */
  isUntouched: () => boolean
}

/** Keeps unsent input on the phone. Nothing is written before `restore` has looked for a draft, which `show` then takes. */
export function useDraft<Form extends object>(
  form: Form,
  options: DraftOptions<Form> | undefined,
  show: (draft: Form) => void,
  /** Its user begins anew. */
  giveUp: (draft: Form) => unknown,
) {
  const { query } = usePage()
  /** Where any car of its order may be meant, a form is kept by the order. That may not have been known when it was begun. */
  function subjects() {
    const ofOrder = { ...form, carId: '' }
    if (query.car_ids) return [ofOrder, ...query.car_ids.split(',').map((carId) => ({ ...form, carId }))]
    return query.order_id ? [form, ofOrder] : [form]
  }
  const keys = () => subjects().flatMap((subject) => draftKeys(options?.key(subject), form, query))
  const packed = () => options?.pack?.(form) ?? form
  const isUntouched = (fields: Form) => filledIn({ ...fields, ...options?.untyped?.() }) === untouched
  const lifetimeSeconds = ((options?.days ?? 1) * DAY_MS) / 1000
  const openedAt = Date.now()
  /** Where this page last wrote or restored the draft. */
  let ownKey: string | undefined
  /** What the form held before anybody filled it in. */
  let untouched: string | undefined
  let isActive = false
  /** The user is yet to say what becomes of the draft that lies there. */
  let isOffering = false
  /** Between two writes, and whether there was a change meanwhile. */
  let [isResting, isBehind] = [false, false]
  const after = useDelay()
  const resumedKey = shallowRef<string>()
  const place: DraftPlace = {
    key: () => (isActive ? keys()[0] : undefined),
    resumedKey,
    save: saveWith,
    isUntouched: () => isActive && !ownKey && isUntouched(form),
  }

  function find() {
    for (const key of keys()) {
      const saved = cache.get(key)
      // What was begun from the page of one of these cars is about any of its orders.
      if (!isRecord(saved) || (query.car_ids && !saved.orderId)) continue
      const fields = { ...form, ...saved }
      const draft = options?.unpack?.(fields) ?? fields
      if (isForSameTask(draft, form)) return { key, draft: { ...draft, ...subjectOf(form) } }
    }
    return undefined
  }

  function resume(found: ReturnType<typeof find>) {
    // Files that wait beside a draft for another order are none of this form's.
    resumedKey.value = found?.key ?? keys().find((key) => !cache.get(key))
    // Nor are those of a draft that has run out.
    if (!found && resumedKey.value) dropUnsent(resumedKey.value, Date.now() - DAY_MS)
    if (!found) return
    ownKey = found.key
    // Where nothing was typed, the form was only looked at: it is filled in at another place.
    show(isUntouched(found.draft) ? { ...form, ...subjectOf(found.draft) } : found.draft)
  }

  function restore() {
    isActive = true
    untouched = filledIn(form)
    resume(find())
  }

  function save() {
    const [key] = keys()
    // A mere look must not wipe out what lies there already.
    if (!key || !isActive || isOffering || place.isUntouched()) return
    // Left behind, it would offer this form's photos to the next form for the car chosen before.
    if (ownKey && ownKey !== key) cache.remove(ownKey)
    // What lay there has not been taken up, and gives way.
    if (resumedKey.value !== key) dropUnsent(key, openedAt)
    cache.set(key, packed(), lifetimeSeconds)
    ownKey = key
  }

  /** At the first change, and while they go on once in each pause. */
  function saveInTurn() {
    isBehind = isResting
    if (isResting) return
    save()
    isResting = true
    after(WRITE_PAUSE_MS, () => {
      isResting = false
      if (isBehind) saveInTurn()
    })
  }

  /** Only that: a draft that has been filed from another page must not come back when this one closes. */
  function saveRest() {
    if (isBehind) save()
    else if (isActive && ownKey) cache.prolong(ownKey, lifetimeSeconds)
  }

  function saveWith(hasFile: boolean) {
    if (hasFile && !isOffering) ownKey ??= place.key()
    save()
  }

  function stop() {
    isActive = false
    resumedKey.value = undefined
  }

  /** Removes the draft and writes no other. */
  function discard() {
    stop()
    const key = ownKey ?? find()?.key
    if (!key) return
    cache.remove(key)
    dropUnsent(key)
  }

  /** The car or the order was chosen on the page, and may have a draft already. */
  async function follow() {
    if (!isActive) return
    // What was typed has been taken back, and gives way to what lies there.
    if (ownKey && isUntouched(form)) {
      cache.remove(ownKey)
      ownKey = undefined
    }
    const found = find()
    if (!found) resume(found)
    if (!found || ownKey) return save()
    if (!isUntouched(form)) return
    // It was kept for a file alone, or emptied again.
    if (isUntouched(found.draft)) return resume(found)
    isOffering = true
    // At once, before anything is typed that the draft would take the place of.
    const isWanted = await showModal({
      content: tr('有未提交的内容，要继续填写吗？'),
      confirmText: tr('继续填写'),
      cancelText: tr('重新填写'),
    })
    isOffering = false
    if (isWanted) return resume(found)
    giveUp(found.draft)
    save()
  }

  // First, since what lies under a new key must be found before anything is written there.
  watch(() => keys()[0], follow)
  // The app can be killed at any moment, in front of its user too, and then runs no hook.
  watch(packed, saveInTurn, { flush: 'post', deep: true })
  onShow(saveRest)
  onHide(saveRest)
  onUnload(saveRest)
  useEventListener('pagehide', saveRest)
  // The form may have been opened anew since.
  onScopeDispose(() => (isActive = false))

  return { restore, stop, discard, place }
}
