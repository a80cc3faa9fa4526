import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { openTestPage } from '@/testing/testPage'
import { quietly, type CallOptions } from '@/utils/request'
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

/** A list whose second page cannot be read at first, scrolled to its end. */
async function openFailedList() {
  const showEnd = fakeViewport()
  const asked: unknown[] = []
  async function fetch({ pageNum }: { pageNum: number }, options?: CallOptions) {
    if (pageNum === 2 && asked.push(options) === 1) throw new Error('offline')
    return { rows: [pageNum], total: 2 }
  }
  const { exposed: list, wrapper } = await openTestPage(
    '/list',
    () => usePagedList({ fetch, pageSize: 1 }),
    (list) => h(VyPagedList, { list }),
  )
  await showEnd(true)
  expect(asked).toHaveLength(1)
  expect(wrapper.text()).toContain('加载失败，点击重试')
  return { list, showEnd, asked }
}

it('asks for a failed page again when the bottom is reached anew, and not while the user stays there', async () => {
  const { list, showEnd } = await openFailedList()
  await showEnd(false)
  expect(list.rows).toEqual([1])
  await showEnd(true)
  expect(list.rows).toEqual([1, 2])
})

it('goes on by itself, and quietly, once the pages before the failed one have been read again', async () => {
  const { list, asked } = await openFailedList()
  await list.readAgain(
    () => true,
    () => 1,
  )
  await flushPromises()
  expect(list.rows).toEqual([1, 2])
  expect(asked).toEqual([undefined, quietly])
})

it('tells a failure again when the user reaches the end himself after that', async () => {
  const { list, showEnd, asked } = await openFailedList()
  // He has scrolled up before the phone is locked.
  await showEnd(false)
  await list.readAgain(
    () => true,
    () => 1,
  )
  await flushPromises()
  expect(asked).toHaveLength(1)
  await showEnd(true)
  expect(asked).toEqual([undefined, undefined])
})
