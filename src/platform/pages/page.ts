import { computed, nextTick, shallowRef, type InjectionKey } from 'vue'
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
  const asked = shallowRef<{ anchor: string; isMissing: () => boolean }>()
  const hooks: Partial<Record<HookName, Set<Hook>>> = {}

  /** Runs every listener at once; one that fails is reported and stops neither the others nor the caller. */
  async function emit(name: HookName) {
    const runs = [...(hooks[name] ?? [])].map(async (hook) => hook(query))
    await Promise.all(runs.map((run) => run.catch((error: unknown) => reportError(error))))
  }

  function scrollToAnchor(anchor: string) {
    const selector = `[data-anchor="${anchor}"]`
    const field = overlay.querySelector(selector) ?? scroller.value?.querySelector(selector)
    field?.scrollIntoView({ block: 'start' })
    return field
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
    /** Brings a field to the upper end, above where toasts appear. */
    scrollToAnchor,
    /** The anchor of the field that was asked for, until it is answered. */
    missingAnchor: computed(() => (asked.value?.isMissing() ? asked.value.anchor : undefined)),
    /** Brings a field into view, and has it marked while its answer is missing. */
    async askFor(anchor: string, isMissing: () => boolean) {
      asked.value = { anchor, isMissing }
      // A row of a long list is only now drawn.
      await nextTick()
      return scrollToAnchor(anchor)
    },
    /** For a field that has gone: another may come under the same anchor. */
    forgetAnchor(anchor: string) {
      if (asked.value?.anchor === anchor) asked.value = undefined
    },
  }
}

export type Page = ReturnType<typeof createPage>

export const pageKey: InjectionKey<Page> = Symbol('page')
