import { nextTick } from 'vue'
import { showToast } from '../feedback/notices'
import { platformText } from '../texts'
import { createPage, type Page } from './page'
import { parseRoute } from './route'
import { setStack, stack, type StackEntry } from './stack'
import { getEntryRoute, loadPage } from './table'

export type NavigationKind = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'
export type NavigationResult = 'done' | 'refused' | 'failed'

/** Answers whether a navigation goes ahead. */
export type Interceptor = (call: { kind: NavigationKind; url: string }) => boolean

const interceptors = new Set<Interceptor>()
const backFilters = new Set<(url: string) => boolean>()

export function addInterceptor(interceptor: Interceptor) {
  interceptors.add(interceptor)
  return () => void interceptors.delete(interceptor)
}

/** Going back closes, unseen, every page that `mayShow` no longer accepts. */
export function addBackFilter(mayShow: (url: string) => boolean) {
  backFilters.add(mayShow)
  return () => void backFilters.delete(mayShow)
}

/** The navigation asked for last, until it ends. */
let last: { name: string; result: Promise<NavigationResult> } | undefined

/** Navigations run one after another. Asking again for the one still under way is a double tap. */
function enqueue(name: string, step: () => Promise<NavigationResult>): Promise<NavigationResult> {
  if (last?.name === name) return last.result
  const result: Promise<NavigationResult> = Promise.resolve(last?.result)
    .then(step)
    .catch((error: unknown) => {
      console.warn(`[pages] ${name.split('?')[0]} failed`, error)
      return 'failed' as const
    })
    .finally(() => {
      if (last?.result === result) last = undefined
    })
  last = { name, result }
  return result
}

const pagesKept: Record<NavigationKind, (entries: readonly StackEntry[]) => readonly StackEntry[]> = {
  navigateTo: (entries) => entries,
  redirectTo: (entries) => entries.slice(0, -1),
  reLaunch: () => [],
  switchTab: () => [],
}

function open(kind: NavigationKind, url: string, onCreated?: (page: Page) => void) {
  return enqueue(`${kind} ${url}`, async () => {
    const component = await loadPage(parseRoute(url).path).catch((error: unknown) => {
      showToast(platformText('openFailed'))
      throw error
    })
    const page = createPage(url)
    onCreated?.(page)
    const next = [...pagesKept[kind](stack.value), { page, component }]
    await setStack(next, kind === 'navigateTo' ? 'page-push' : 'page-swap')
    return 'done'
  })
}

const isAllowed = (kind: NavigationKind, url: string) =>
  [...interceptors].every((allows) => allows({ kind, url }))

const intercepted =
  (kind: NavigationKind) =>
  (url: string): Promise<NavigationResult> =>
    isAllowed(kind, url) ? open(kind, url) : Promise.resolve('refused')

/** Opens a page above the current one. */
export const navigateTo = intercepted('navigateTo')
/** Opens a page in place of the current one. */
export const redirectTo = intercepted('redirectTo')
/** Closes every page and opens this one. */
export const reLaunch = intercepted('reLaunch')
/** The tab bar is the app's own, so a tab is a page that starts a new stack. */
export const switchTab = intercepted('switchTab')

/**
 * Opens a page above the current one and, once the opener is on top again, gives the `result` it left. Gives
 * nothing to a double tap's second call, or when the opener has closed too.
 */
export async function navigateForResult(url: string): Promise<unknown> {
  if (!isAllowed('navigateTo', url)) return undefined
  const opener = stack.value.at(-1)
  let result: Promise<unknown> | undefined
  await open('navigateTo', url, (page) => {
    result = new Promise((resolve) => page.addHook('onUnload', () => resolve(page.result)))
  })
  const left = await result
  await whenNavigationsSettle()
  return opener && stack.value.includes(opener) ? left : undefined
}

/** The entry page is public and decides by itself where a signed-in user goes. */
export const openEntryPage = () => open('reLaunch', getEntryRoute())

/** Closes `delta` pages, never the last; fails when there is none below. */
export function navigateBack(delta = 1): Promise<NavigationResult> {
  // Asked by the page that a back has just uncovered, it is a new step and no double tap.
  return enqueue(`navigateBack ${delta} from ${stack.value.at(-1)?.page.id}`, async () => {
    if (stack.value.length < 2) return 'failed'
    const below = stack.value.slice(0, Math.max(1, stack.value.length - delta))
    const next = below.filter(({ page }) => [...backFilters].every((mayShow) => mayShow(page.url)))
    if (next.length) await setStack(next, 'page-pop')
    else void reLaunch(getEntryRoute())
    return 'done'
  })
}

/** Resolves once every navigation asked for so far has ended and been drawn. */
export async function whenNavigationsSettle() {
  while (last) await last.result
  await nextTick()
}
