import { onScopeDispose, watch } from 'vue'
import { namesAnotherOrder } from '@/domain/form/seed'
import { isRecord } from '@/domain/values'
import { onHide, onShow, onUnload, usePage } from '@/platform/pages'
import { cache } from '@/utils/cache'

const DRAFT_LIFETIME_SECONDS = 86_400

export interface DraftOptions<Form> {
  /** The draft moves with it, so it follows the car or the order chosen on the page. */
  key: (form: Form) => string
  /** What is stored, when that is not the form as it stands. */
  pack?: (form: Form) => object
  /** Turns what was stored back into a form. */
  unpack?: (saved: Form) => Form
  onRestored?: (form: Form) => void
}

/** Keeps unsent input on the phone. Nothing is written before `restore` has had its look. */
export function useDraft<Form extends object>(form: Form, options: DraftOptions<Form> | undefined) {
  const { query } = usePage()
  /** Where this page last wrote or restored the draft. */
  let ownKey: string | undefined
  let isActive = false
  /** Another order's draft under our key: merely opening the page must not wipe it out. */
  let passedOver: { key: string; untouchedForm: string } | undefined

  function restore(): Form | undefined {
    if (!options) return
    isActive = true
    const key = options.key(form)
    const saved = cache.get(key)
    if (!isRecord(saved)) return
    if (namesAnotherOrder(saved, query)) {
      passedOver = { key, untouchedForm: JSON.stringify(form) }
      return
    }
    ownKey = key
    const restored = { ...form, ...saved }
    return options.unpack?.(restored) ?? restored
  }

  function save() {
    if (!options || !isActive || passedOver?.untouchedForm === JSON.stringify(form)) return
    const key = options.key(form)
    // Left behind, it would offer this form's photos to the next form for the car chosen before.
    if (ownKey !== undefined && ownKey !== key) cache.remove(ownKey)
    cache.set(key, options.pack?.(form) ?? form, DRAFT_LIFETIME_SECONDS)
    ownKey = key
  }

  function stop() {
    isActive = false
  }

  /** Removes the draft and writes no other. */
  function discard() {
    stop()
    const key = options?.key(form)
    if (key !== undefined && key !== passedOver?.key) cache.remove(key)
    if (ownKey !== undefined) cache.remove(ownKey)
  }

  watch(
    () => options?.key(form),
    () => {
      if (ownKey !== undefined) save()
    },
  )

  // A hidden page can be killed without notice, so what arrives meanwhile is written at once.
  let stopFollowing: (() => void) | undefined
  onHide(() => {
    stopFollowing = watch(form, save, { immediate: true })
  })
  onShow(() => stopFollowing?.())
  onScopeDispose(() => stopFollowing?.())
  onUnload(save)
  // A reload or a killed web view runs no page hook.
  window.addEventListener('pagehide', save)
  onScopeDispose(() => window.removeEventListener('pagehide', save))

  return { restore, save, stop, discard }
}
