import type { InjectionKey, Ref } from 'vue'

/** "refused": the page would create a record, and the user may only edit. */
export type SaveFormState = 'loading' | 'ready' | 'failed' | 'refused'

/** What the shell and the photo fields of a save page know of it. */
export interface SaveFormContext {
  state: Readonly<Ref<SaveFormState>>
  isEdit: Readonly<Ref<boolean>>
  submitting: Readonly<Ref<boolean>>
  /** The record has been created; the page sends nothing more. */
  isFiled: Readonly<Ref<boolean>>
  submit: () => Promise<unknown>
  reload: () => Promise<void>
  onPhotosChanged: (removedKey?: string) => void
}

export const saveFormKey: InjectionKey<SaveFormContext> = Symbol('saveForm')
