/*
 * Drives the page stack through its public calls on one mounted PageStack, and judges by a shared
 * log of hooks and drawings, by the queries of the open pages or by what a navigation returns. One
 * component plays all the pages, and the query in the address switches on the behaviour that a
 * test needs. Before each test a relaunch leaves page 1 alone on the stack.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import * as pages from '.'
import { loadingText, withLoading } from '../feedback/notices'
import { goBack } from './back'

const log: string[] = []
const isSheetOpen = ref(false)

const LoggingPage = defineComponent({
  setup() {
    const { query } = pages.usePage()
    pages.usePage().result = query.gives
    pages.onHide(() => log.push(`hide ${query.n}`))
    pages.onUnload(() => log.push(`unload ${query.n}`))
    // Its first showing comes before any `hide` is logged, so the page goes back only when it is
    // uncovered.
    if (query.passing) pages.onShow(() => log.includes(`hide ${query.n}`) && pages.navigateBack())
    // The promise never settles, so the mask cannot end by the work being done.
    if (query.hangs) pages.onLoad(() => withLoading('Reading', () => new Promise(() => {})))
    if (query.sheet) pages.useBackDismiss(isSheetOpen, () => (isSheetOpen.value = false))
  },
  data: () => ({ name: '' }),
  onLoad({ n = '' }) {
    this.name = n
    log.push(`load ${n}`)
  },
  onShow() {
    log.push(`show ${this.name}`)
  },
  render() {
    log.push(`draw ${this.name}`)
    return h('p')
  },
})

const names = () => pages.getCurrentPages().map(({ query }) => query.n)

function setAppVisibility(state: DocumentVisibilityState) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeAll(async () => {
  // `/unloadable` is among the routes but has no loader, so loadPage throws for it.
  pages.registerPages({
    entry: '/a',
    defaults: {},
    routes: new Map(['/a', '/unloadable'].map((path) => [path, {}])),
    loaders: { '/a': async () => ({ default: LoggingPage }) },
    translate: (key) => key,
  })
  mount(pages.PageStack, { attachTo: document.body })
  await flushPromises()
})

beforeEach(async () => {
  await pages.reLaunch('/a?n=1')
  // Drops what the relaunch itself has logged.
  log.length = 0
})

it('runs the hooks in order, loads before drawing and never redraws a covered page', async () => {
  await pages.navigateTo('/a?n=2')
  setAppVisibility('hidden')
  setAppVisibility('visible')
  await pages.redirectTo('/a?n=3')
  await pages.navigateBack()
  // Page 2 has no `hide` before its `unload`, since a closing page is not told that it is hidden.
  // Page 1 comes back with `show 1` and no second `draw 1`.
  expect(log.join(', ')).toBe(
    'hide 1, load 2, draw 2, show 2, hide 2, show 2, unload 2, load 3, draw 3, show 3, unload 3, show 1',
  )
})

it('queues navigations and takes a repeat of the one under way for a double tap', async () => {
  // The second call has the same kind and address as the first, so it shares its promise; page 3
  // waits its turn.
  await Promise.all(['2', '2', '3'].map((n) => pages.navigateTo(`/a?n=${n}`)))
  expect(names()).toEqual(['1', '2', '3'])
})

it('goes back once for a double tap, and again for a page that asks as it is uncovered', async () => {
  for (const query of ['n=2', 'n=3&passing=1', 'n=4']) await pages.navigateTo(`/a?${query}`)
  // Both calls are named after page 4, so the second joins the first. Page 3 then asks under its
  // own id, which makes a new step: 1, 2, 3, 4 becomes 1, 2, 3 and then 1, 2.
  await Promise.all([pages.navigateBack(), pages.navigateBack()])
  await pages.whenNavigationsSettle()
  expect(names()).toEqual(['1', '2'])
})

it('takes a loading mask away with its page', async () => {
  await pages.navigateTo('/a?n=2&hangs=1')
  expect(loadingText.value).toBe('Reading')
  await pages.navigateBack()
  expect(loadingText.value).toBeUndefined()
  await withLoading('Saving', async () => {})
  expect(loadingText.value).toBeUndefined()
})

it('leaves the stack alone when a navigation is refused or fails', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  onTestFinished(pages.addInterceptor(({ url }) => !url.includes('secret')))
  const results = [
    pages.reLaunch('/a?secret'),
    pages.reLaunch('/unloadable'),
    pages.redirectTo('/a/'),
    pages.navigateBack(),
  ]
  // In turn: the interceptor says no, there is no loader, `/a/` does not match `/a` exactly, and
  // page 1 has none below it.
  expect(await Promise.all(results)).toEqual(['refused', 'failed', 'failed', 'failed'])
  expect(log).toEqual([])
})

it('goes back past a page that may no longer be shown', async () => {
  await pages.navigateTo('/a?n=2')
  await pages.navigateTo('/a?n=3')
  onTestFinished(pages.addBackFilter((url) => url !== '/a?n=2'))
  log.length = 0
  await pages.navigateBack()
  // Pages unload from the top down, and page 2 goes without a `show 2`.
  expect(log).toEqual(['unload 3', 'unload 2', 'show 1'])
})

it("closes the top page's sheet before the page, and not the sheet of a covered page", async () => {
  await pages.navigateTo('/a?n=2&sheet=1')
  isSheetOpen.value = true
  await pages.navigateTo('/a?n=3')
  const steps = []
  while (goBack()) {
    await flushPromises()
    steps.push([names().at(-1), isSheetOpen.value])
  }
  // The sheet belongs to page 2, so the first back closes page 3, the second the sheet and the
  // third page 2.
  expect(steps).toEqual([
    ['2', true],
    ['2', false],
    ['1', false],
  ])
})

it('hands a result to the one navigation that opened the page', async () => {
  await pages.reLaunch('/a?n=1')
  const cancelled = pages.navigateForResult('/a?n=2')
  await pages.whenNavigationsSettle()
  await pages.navigateBack()

  const doubleTap = [pages.navigateForResult('/a?n=2&gives=x'), pages.navigateForResult('/a?n=2&gives=x')]
  await pages.whenNavigationsSettle()
  await pages.navigateBack()
  // The first page 2 left no result. The double tap's second call opened nothing, so it has no
  // page to hear from.
  expect(await Promise.all([cancelled, ...doubleTap])).toEqual([undefined, 'x', undefined])

  const orphaned = pages.navigateForResult('/a?n=2&gives=x')
  await pages.whenNavigationsSettle()
  await pages.reLaunch('/a?n=3')
  // The page did leave `x`, but its opener was closed by the same relaunch.
  expect(await orphaned).toBeUndefined()
})
