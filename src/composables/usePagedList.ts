import { shallowReactive } from 'vue'
import { useLatest } from '@/composables/useLatest'
import {
  caughtUp,
  emptyPager,
  fromLastPage,
  fromStart,
  settledRows,
  withPage,
  type Pager,
  type RowRules,
} from '@/domain/pager'
import { attempt } from '@/utils/attempt'
import { isRefusal } from '@/utils/request'

interface PageReply {
  rows?: readonly unknown[] | null
  total?: number | null
}

type RowOf<Reply extends PageReply> = NonNullable<Reply['rows']>[number]

interface PagedListOptions<Reply extends PageReply> extends RowRules<RowOf<Reply>> {
  /** With `isReload` the page replaces all rows, so that only then may the search be another. */
  fetch: (page: { pageNum: number; pageSize: number }, isReload: boolean) => Promise<Reply>
  pageSize?: number
  /** Off: nothing is asked for until `reload`. */
  immediate?: boolean
  /** Hears every reply that was not superseded. */
  onPage?: (reply: Reply) => void
}

/** The rows are held shallowly: change one through `replaceAt`. */
export interface PagedList<Row = unknown> extends Pick<
  Pager<Row>,
  'rows' | 'total' | 'hasMore' | 'pageNum' | 'shift'
> {
  loading: boolean
  /** The last load failed or was refused; `loadMore` asks for the same page again. */
  failed: boolean
  /** The user may not read it. */
  refused: boolean
  /** Starts again from page 1. The old rows stay until it arrives, unless `clear` is set. */
  reload(options?: { clear?: boolean }): Promise<void>
  /** Reloads after the running load, once for all who ask until then: for news that come in bursts. */
  reloadSoon(): Promise<void>
  /** Asks for the last page again and puts it in that page's place; the rows above stay. Not for use with `filter`. */
  reloadLastPage(): Promise<void>
  loadMore(): Promise<void>
  /**
   * For a row that has left the server's list. With `keyOf`, the next load skips none of those that moved up. When it
   * left `earlier`, pages may have been read since: all are then asked for again.
   */
  removeAt(index: number, earlier?: boolean): void
  replaceAt(index: number, row: Row): void
}

export function usePagedList<Reply extends PageReply>(
  options: PagedListOptions<Reply>,
): PagedList<RowOf<Reply>> {
  type Row = RowOf<Reply>
  const { fetch: fetchPage, pageSize = 10, immediate = true, onPage } = options
  const latest = useLatest()
  const isOpen = useLatest().take()
  let running: Promise<unknown> = Promise.resolve()
  let nextReload: Promise<void> | undefined

  const list: PagedList<Row> & Pager<Row> = shallowReactive({
    ...emptyPager<Row>(),
    loading: false,
    failed: false,
    refused: false,
    reload: ({ clear = false } = {}) => loadFrom(fromStart(clear ? emptyPager() : list)),
    reloadSoon: () =>
      (nextReload ??= running.then(() => {
        nextReload = undefined
        return isOpen() ? list.reload() : undefined
      })),
    reloadLastPage: () => loadFrom(fromLastPage(list, pageSize)),
    async loadMore() {
      if (list.hasMore && !list.loading) await loadFrom(caughtUp(list, pageSize))
    },
    removeAt(index: number, earlier = false) {
      if (!(index in list.rows)) return
      list.rows = list.rows.filter((_, at) => at !== index)
      list.total = Math.max(0, list.total - 1)
      list.shift += earlier ? Infinity : 1
      list.hasMore ||= earlier
    },
    replaceAt(index: number, row: Row) {
      list.rows = list.rows.map((held, at) => (at === index ? row : held))
    },
  })

  const loadFrom = (position: Pager<Row>) => (running = load(position))

  async function load(position: Pager<Row>): Promise<void> {
    const isCurrent = latest.take()
    Object.assign(list, position, { loading: true, failed: false })
    const reply = await attempt(fetchPage({ pageNum: list.pageNum + 1, pageSize }, list.staleFrom === 0))
    if (!isCurrent()) return
    Object.assign(list, { loading: false, failed: !reply.ok, refused: !reply.ok && isRefusal(reply.error) })
    if (!reply.ok) return

    const listedBefore = settledRows(list).length
    Object.assign(
      list,
      withPage<Row>(list, { rows: reply.value.rows ?? [], total: reply.value.total }, options),
    )
    onPage?.(reply.value)
    // A page that added no row would leave the user at the bottom with nothing to scroll to.
    if (list.rows.length === listedBefore) await list.loadMore()
  }

  // Deferred, so that `fetch` can read what the rest of `setup` and `onLoad` have yet to set.
  if (immediate) {
    const isUntouched = latest.take()
    queueMicrotask(() => {
      if (isUntouched()) void list.reload()
    })
  }

  return list
}
