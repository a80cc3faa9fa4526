import type { InjectionKey } from 'vue'

/**
 * Provided by a page that reads more spellings than plain digits, as the ERP reads "+5". Its number fields then
 * accept whatever the page itself would save.
 */
export const readsAsNumberKey: InjectionKey<(text: string) => boolean> = Symbol('readsAsNumber')
