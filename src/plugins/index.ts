/*
 * Gathers the helpers for templates in one object, which is both the source of Vue's global
 * properties at run time and, through `typeof`, the source of their types. A helper added to it
 * needs no second declaration.
 */
import type { Plugin } from 'vue'
import { cache } from '@/utils/cache'
import { debounceClick, throttleClick } from '@/utils/clickGuard'
import { modal } from '@/utils/modal'
import { can, guard, guardCurrentRoute, guardPage, permissionRules } from '@/utils/permission'
import { tab } from '@/utils/tab'
import { auth } from './auth'

const members = {
  $throttleClick: throttleClick,
  $debounceClick: debounceClick,
  $cache: cache,
  $tab: tab,
  $auth: auth,
  $permission: permissionRules,
  $canAction: can,
  $guardAction: guard,
  $guardPage: guardPage,
  $guardCurrentRoute: guardCurrentRoute,
  $modal: modal,
}

declare module 'vue' {
  // `Readonly` turns an assignment to one of these from a component into a type error; it has no
  // effect at run time.
  interface ComponentCustomProperties extends Readonly<typeof members> {}
}

/** Puts on every page and component what they all may use without an import. */
export const plugins: Plugin = (app) => Object.assign(app.config.globalProperties, members)
