import type { InjectionKey } from 'vue'

/** A page whose own rules read more than plain digits provides this, so that its fields mark nothing that it saves. */
export const readsAsNumberKey: InjectionKey<(text: string) => boolean> = Symbol('readsAsNumber')
