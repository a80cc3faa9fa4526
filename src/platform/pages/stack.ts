/*
 * Holds the open pages and moves from one stack to the next. The array is replaced whole, because
 * a shallow ref does not notice changes made inside it.
 */
import { nextTick, shallowRef, type Component } from 'vue'
import { isAppVisible } from '../system'
import type { Page } from './page'

export interface StackEntry {
  page: Page
  component: Component
}

export type PageTransition = 'page-push' | 'page-pop' | 'page-swap'

/** Bottom first. */
export const stack = shallowRef<readonly StackEntry[]>([])
export const transition = shallowRef<PageTransition>('page-swap')

export type PageInfo = Pick<Page, 'url' | 'path' | 'query'>

export const getCurrentPages = (): PageInfo[] => stack.value.map(({ page }) => page)

export const getTopPage = (): PageInfo | undefined => stack.value.at(-1)?.page

export function syncTopPageVisibility() {
  stack.value.at(-1)?.page.setVisible(isAppVisible())
}

/** Closes the pages that are not in `next`, hides the one that gets covered, draws, and shows the new top. */
export async function setStack(next: readonly StackEntry[], kind: PageTransition) {
  // Reversed, so that pages unload from the top down.
  for (const entry of [...stack.value].reverse()) {
    if (next.includes(entry)) {
      if (entry !== next.at(-1)) entry.page.setVisible(false)
    } else {
      // Set directly, because setVisible would also run `onHide`.
      entry.page.isVisible.value = false
      void entry.page.emit('onUnload')
    }
  }
  transition.value = kind
  stack.value = next
  // The new top has to be drawn before its `onShow` runs.
  await nextTick()
  syncTopPageVisibility()
}
