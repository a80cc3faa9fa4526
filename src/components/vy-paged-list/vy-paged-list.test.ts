import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { openTestPage } from '@/testing/testPage'
import VyPagedList from './vy-paged-list.vue'

/** Gives the way to scroll the end of the list into or out of view. As in a browser, a new observer is told at once. */
function fakeViewport() {
  let isIntersecting = false
  const observers = new Set<Observer>()
  class Observer {
    constructor(readonly hear: (entries: object[]) => void) {}
    observe() {
      observers.add(this)
      this.hear([{ isIntersecting }])
    }
    disconnect() {
      observers.delete(this)
    }
  }
  vi.stubGlobal('IntersectionObserver', Observer)
  return (isAtEnd: boolean) => {
    isIntersecting = isAtEnd
    for (const observer of observers) observer.hear([{ isIntersecting }])
    return flushPromises()
  }
}

it('asks for a failed page again when the bottom is reached anew, and not while the user stays there', async () => {
  const showEnd = fakeViewport()
  const asked: number[] = []
  async function fetch({ pageNum }: { pageNum: number }) {
    if (asked.push(pageNum) === 2) throw new Error('offline')
    return { rows: [pageNum], total: 2 }
  }
  const { exposed: list, wrapper } = await openTestPage(
    '/list',
    () => usePagedList({ fetch, pageSize: 1 }),
    (list) => h(VyPagedList, { list }),
  )

  await showEnd(true)
  expect(asked).toEqual([1, 2])
  expect(wrapper.text()).toContain('加载失败，点击重试')

  await showEnd(false)
  await showEnd(true)
  expect(asked).toEqual([1, 2, 2])
  expect(list.rows).toEqual([1, 2])
})
