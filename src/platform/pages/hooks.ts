import { inject, onBeforeMount, onScopeDispose, type ComponentPublicInstance } from 'vue'
import { createPage, pageKey, type Hook, type HookName, type Page, type PageHooks } from './page'

declare module 'vue' {
  interface ComponentCustomOptions extends Partial<PageHooks> {}
}

export type PageContext = Pick<
  Page,
  | 'url'
  | 'path'
  | 'query'
  | 'result'
  | 'isVisible'
  | 'scroller'
  | 'overlay'
  | 'setTitle'
  | 'setTitleButton'
  | 'enablePullDown'
  | 'scrollToTop'
  | 'scrollToAnchor'
  | 'missingAnchor'
  | 'askFor'
  | 'forgetAnchor'
>

/** What a control gets when it is mounted above the stack instead of inside a page. */
function createDetachedPage(): Page {
  const page = createPage('', document.getElementById('app') ?? document.body)
  page.setVisible(true)
  return page
}

const injectPage = () => inject(pageKey, createDetachedPage, true)

/** The page that the calling component is drawn in. */
export const usePage: () => PageContext = injectPage

const registrar = (name: HookName) => (hook: () => unknown) =>
  onScopeDispose(injectPage().addHook(name, hook))

export const onShow = registrar('onShow')
export const onHide = registrar('onHide')
export const onUnload = registrar('onUnload')
export const onPullDownRefresh = registrar('onPullDownRefresh')
export const onReachBottom = registrar('onReachBottom')

/** In a component below the page's own, this runs before that component is first drawn. */
export function onLoad(hook: Hook) {
  const page = injectPage()
  if (page.isLoaded) onBeforeMount(() => hook(page.query))
  else onScopeDispose(page.addHook('onLoad', hook))
}

const hookNames: HookName[] = ['onLoad', 'onShow', 'onHide', 'onUnload', 'onPullDownRefresh', 'onReachBottom']

/** Adds the hooks written as page options, after those of its composables, and runs `onLoad`. */
export function startPage(page: Page, instance: ComponentPublicInstance) {
  for (const name of hookNames) {
    const hook: Hook | undefined = instance.$options[name]
    if (hook) page.addHook(name, hook.bind(instance))
  }
  page.isLoaded = true
  void page.emit('onLoad')
}
