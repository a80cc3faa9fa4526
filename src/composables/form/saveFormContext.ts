import type { InjectionKey, Ref } from 'vue'
import type { Check } from '@/domain/checks'
import type { DraftPlace } from './useDraft'

/** "refused": the page would create a record, and the user may only edit. */
export type SaveFormState = 'loading' | 'ready' | 'failed' | 'refused'

/** What the shell and the fields of a save page know of it. */
export interface SaveFormContext {
  state: Readonly<Ref<SaveFormState>>
  isEdit: Readonly<Ref<boolean>>
  /** The record has been approved, perhaps since its user opened it, and this edit sends it back to review. */
  undoesApproval?: Readonly<Ref<boolean>>
  submitting: Readonly<Ref<boolean>>
  /** The record has been created; the page sends nothing more. */
  isSubmitted: Readonly<Ref<boolean>>
  submit: () => Promise<unknown>
  reload: () => Promise<void>
  /** A check that only a field can make. It comes after the page's and lasts as long as the calling component. */
  addCheck: (check: Check<unknown>) => void
  /** A submit waits for what a field looks for, and goes on if that is found. */
  waitFor: (search: Promise<unknown>) => Promise<unknown>
  onPhotosChanged: (removedKey?: string) => void
  /** For a page that keeps one. */
  draft?: DraftPlace
  /** The present time, for the field of that name if it follows the clock while it is empty. */
  timeIn?: (field?: string) => string | undefined
}

export const saveFormKey: InjectionKey<SaveFormContext> = Symbol('saveForm')
