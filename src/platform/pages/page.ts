import { shallowRef, type InjectionKey } from 'vue'
import { parseRoute, type Query } from './route'

export interface PageHooks {
  /** Once, before the page is first drawn. */
  onLoad(query: Query): unknown
  /** After the first drawing, when the page above closes, and when the app returns to the foreground. */
  onShow(): unknown
  /** When a page opens above, and when the app goes to the background; not when the page closes. */
  onHide(): unknown
  onUnload(): unknown
  /** The indicator turns until the returned promise settles. */
  onPullDownRefresh(): unknown
  onReachBottom(): unknown
}

export type HookName = keyof PageHooks
export type Hook = (query: Query) => unknown

export interface TitleButton {
  /** Left out, the page table's text stays. */
  text?: string
  onClick: () => void
}

let lastId = 0

export function createPage(url: string, overlay: HTMLElement = document.createElement('div')) {
  const { path, query } = parseRoute(url)
  const search = url.includes('?') ? url.slice(url.indexOf('?')) : ''
  const scroller = shallowRef<HTMLElement | null>(null)
  const isVisible = shallowRef(false)
  const title = shallowRef<string>()
  const titleButton = shallowRef<TitleButton>()
  const hasPullDown = shallowRef(false)
  const hooks: Partial<Record<HookName, Set<Hook>>> = {}

  /** Runs every listener at once; one that fails is reported and stops neither the others nor the caller. */
  async function emit(name: HookName) {
    const runs = [...(hooks[name] ?? [])].map(async (hook) => hook(query))
    await Promise.all(runs.map((run) => run.catch((error: unknown) => reportError(error))))
  }

  return {
    id: ++lastId,
    url: path + search,
    path,
    query,
    isLoaded: false,
    /** What the page's opener gets when it closes. */
    result: undefined as unknown,
    isVisible,
    scroller,
    /** Where the page's sheets and dialogs are drawn: above its content, and hidden with it. */
    overlay,
    title,
    titleButton,
    hasPullDown,
    emit,

    hears: (name: HookName) => Boolean(hooks[name]?.size),
    addHook(name: HookName, hook: Hook) {
      const listeners = (hooks[name] ??= new Set())
      listeners.add(hook)
      return () => void listeners.delete(hook)
    },
    setVisible(visible: boolean) {
      if (isVisible.value === visible) return
      isVisible.value = visible
      void emit(visible ? 'onShow' : 'onHide')
    },
    setTitle(text: string) {
      title.value = text
    },
    setTitleButton(button?: TitleButton) {
      titleButton.value = button
    },
    /** For a list on a route whose window style has no pull-down. */
    enablePullDown() {
      hasPullDown.value = true
    },
    scrollToTop() {
      scroller.value?.scrollTo({ top: 0 })
    },
    scrollToAnchor(name: string) {
      scroller.value?.querySelector(`[data-anchor="${name}"]`)?.scrollIntoView({ block: 'center' })
    },
  }
}

export type Page = ReturnType<typeof createPage>

export const pageKey: InjectionKey<Page> = Symbol('page')
