import { inject, onBeforeUnmount, watch } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { useUserStore } from '@/store'
import {
  findUnsent,
  keepUnsent,
  recoverLostPhoto,
  type FilePlace,
  type UnsentFile,
} from '@/utils/upload/unsentFiles'
import { saveFormKey } from './saveFormContext'

/**
 * Keeps what a field has not stored yet with the draft of its form, and adds it again once that draft is taken up: the
 * app may end, or the page close, before the upload does.
 */
export function useUnsentFiles(
  field: string | undefined,
  unsent: () => UnsentFile[],
  add: (files: UnsentFile[]) => unknown,
) {
  const draft = inject(saveFormKey, null)?.draft
  const user = useUserStore()
  const latest = useLatest()
  let kept: UnsentFile[] = []

  /** None for a form that keeps no draft, or no longer does. */
  function placeOfFile(): FilePlace | undefined {
    const draftKey = draft?.key()
    return draftKey && field ? { draftKey, field, nickname: user.nick } : undefined
  }

  function keep(files: UnsentFile[]) {
    if (files.length + kept.length === 0) return
    // Before those are forgotten that the form holds by now.
    draft?.save(files.length > 0)
    keepUnsent(placeOfFile(), files, kept)
    kept = files
  }

  async function takeUp(draftKey: string | undefined) {
    if (!draftKey || !field) return
    const isCurrent = latest.take()
    await recoverLostPhoto()
    if (!isCurrent()) return
    const left = findUnsent(draftKey, field).filter(({ path }) => !kept.some((file) => file.path === path))
    kept = [...kept, ...left]
    if (left.length > 0) add(left)
  }

  // They move with their draft.
  watch([unsent, () => draft?.key()], ([files]) => keep(files))
  watch(() => draft?.resumedKey.value, takeUp, { immediate: true })
  // The field alone goes: its user no longer wants it.
  onBeforeUnmount(() => placeOfFile() && keep([]))

  return placeOfFile
}
