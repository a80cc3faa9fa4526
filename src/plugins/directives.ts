import type { Directive, Plugin } from 'vue'
import type { PermissionRule } from '@/domain/permission/rule'
import { can } from '@/utils/permission'

const DEBOUNCE_MS = 300

/**
 * Decides once, when the element is inserted. Vue patches around the nodes it drew, so a refused one stays
 * in place as `hidden`, which the base styles enforce, and `inert`.
 */
const permission: Directive<HTMLElement, PermissionRule> = {
  beforeMount(element, { value }) {
    if (can(value)) return
    element.hidden = true
    element.inert = true
  },
}

const debounced = new WeakMap<
  HTMLElement,
  { handler: () => unknown; timer?: ReturnType<typeof setTimeout> }
>()

/** `v-debounce:click="locate"` runs the handler once, when a burst of taps has ended. */
const debounce: Directive<HTMLElement, () => unknown> = {
  mounted(element, { arg = 'click', value }) {
    debounced.set(element, { handler: value })
    element.addEventListener(arg, () => {
      const state = debounced.get(element)
      if (!state) return
      clearTimeout(state.timer)
      state.timer = setTimeout(() => state.handler(), DEBOUNCE_MS)
    })
  },
  updated(element, { value }) {
    const state = debounced.get(element)
    if (state) state.handler = value
  },
  unmounted(element) {
    clearTimeout(debounced.get(element)?.timer)
    debounced.delete(element)
  },
}

declare module 'vue' {
  interface GlobalDirectives {
    vPermission: typeof permission
    vDebounce: typeof debounce
  }
}

export const directives: Plugin = (app) =>
  app.directive('permission', permission).directive('debounce', debounce)
