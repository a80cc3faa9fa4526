import type { InjectionKey, Ref } from 'vue'

/** The scrolling body of the sheet that a component is drawn in. */
export const sheetBodyKey: InjectionKey<Readonly<Ref<HTMLElement | null>>> = Symbol('sheet body')
