import { shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'
import { useIsOpen } from '@/composables/useIsOpen'
import { useLatest } from '@/composables/useLatest'
import {
  emptyPager,
  followsOn,
  fromStart,
  pagesDue,
  readAgain,
  withPages,
  type Pager,
  type RowRules,
} from '@/domain/pager'
import { cloneData, toRecord } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import { isRefusal, quietly, type CallOptions } from '@/utils/request'

/** As many pages are read again unasked. */
const PAGES_AGAIN = 10

interface PageReply {
  rows?: readonly unknown[] | null
  total?: number | null
}

type RowOf<Reply extends PageReply> = NonNullable<Reply['rows']>[number]

interface PagedListOptions<Reply extends PageReply, Search> extends Partial<RowRules<RowOf<Reply>>> {
  /**
   * What a sheet may edit in place. It is read at each reload, so that edits which were never applied cannot mix the
   * rows of two searches.
   */
  search?: MaybeRefOrGetter<Search>
  fetch: (query: Search & { pageNum: number; pageSize: number }, options?: CallOptions) => Promise<Reply>
  pageSize?: number
  /** Off: nothing is asked for until `reload`. */
  immediate?: boolean
  /** Hears the replies of every load that was not superseded. */
  onPages?: (replies: Reply[]) => void
}

/** The rows are held shallowly: change one through `replaceAt`. */
export interface PagedList<Row = unknown> extends Pick<Pager<Row>, 'rows' | 'total' | 'hasMore' | 'pageNum'> {
  loading: boolean
  /** The last load failed or was refused; `loadMore` asks for the same pages again. */
  failed: boolean
  /** The user may not read it. */
  refused: boolean
  /** What the rows were asked for. */
  search: object
  /** Starts again from page 1. The old rows stay until it arrives, unless `clear` is set. */
  reload(options?: { clear?: boolean }): Promise<void>
  /** Reads all pages again that have been read, by the same search. The old rows stay until all have arrived. */
  refresh(): Promise<void>
  /** Refreshes after the running load, once for all who ask until then: for news that come in bursts. */
  refreshSoon(): Promise<void>
  /**
   * For `onSeenAgain`: the rows stay until all have arrived, and for good if a page fails. A long list is cut to its first
   * pages, and left alone while the user is below them: `pageInView` is the last that he sees.
   */
  readAgain(mayShow: () => boolean, pageInView: () => number): Promise<boolean>
  loadMore(options?: CallOptions): Promise<void>
  /** Lets go of the rows, before a reload that another search will make. */
  clear(): void
  /** For a row that has left the server's list. */
  removeAt(index: number): void
  /** For a row that the server now lists first. */
  addFirst(row: Row): void
  replaceAt(index: number, row: Row): void
}

export function usePagedList<Reply extends PageReply, Search extends object = object>(
  options: PagedListOptions<Reply, Search>,
): PagedList<RowOf<Reply>> {
  type Row = RowOf<Reply>
  const { search = {} as Search, fetch: fetchPage, pageSize = 10, immediate = true, onPages } = options
  const rules = { keyOf: (row: Row) => toRecord(row).id ?? JSON.stringify(row), ...options, pageSize }
  const latest = useLatest()
  const isOpen = useIsOpen()
  let running: Promise<unknown> = Promise.resolve()
  let nextRefresh: Promise<void> | undefined

  const list: PagedList<Row> & Pager<Row> & { search: Search } = shallowReactive({
    ...emptyPager<Row>(),
    loading: false,
    failed: false,
    refused: false,
    search: toValue(search),
    clear: () => void Object.assign(list, emptyPager()),
    reload({ clear = false } = {}) {
      if (clear) list.clear()
      list.search = cloneData(toValue(search))
      return loadFrom(fromStart(list))
    },
    refresh: () => (list.firstPages ? loadFrom(readAgain(list)) : list.reload()),
    refreshSoon: () =>
      (nextRefresh ??= running.then(() => {
        nextRefresh = undefined
        return isOpen() ? list.refresh() : undefined
      })),
    async readAgain(mayShow, pageInView) {
      const last = running
      await last
      // Another load has begun meanwhile.
      if (running !== last) return list.readAgain(mayShow, pageInView)
      const isBelow = () => pageInView() > PAGES_AGAIN
      if (!mayShow() || !list.firstPages || isBelow()) return false
      const isCurrent = latest.take()
      const { rows } = list
      const position = fromStart(list, Math.min(list.pageNum || list.firstPages, PAGES_AGAIN))
      const { ok, value: replies } = await attempt(readPages(position, quietly))
      if (!ok || isBelow() || !mayShow()) return false
      // The user has scrolled on or changed a row meanwhile, which goes first.
      if (!isCurrent() || list.rows !== rows) return list.readAgain(mayShow, pageInView)
      showPages(position, replies)
      return true
    },
    async loadMore(callOptions) {
      if (list.hasMore && !list.loading) await loadFrom(list, callOptions)
    },
    removeAt(index: number) {
      if (!(index in list.rows)) return
      list.rows = list.rows.filter((_, at) => at !== index)
      list.total = Math.max(0, list.total - 1)
      // What has come back, such as a corrected record, stands among pages that were read before.
      if (list.rows.length === 0 && list.total > 0) void list.refresh()
    },
    addFirst(row: Row) {
      Object.assign(list, { rows: [row, ...list.rows], known: new Set([rules.keyOf(row), ...list.known]) })
    },
    replaceAt(index: number, row: Row) {
      list.rows = list.rows.map((held, at) => (at === index ? row : held))
    },
  })

  const loadFrom = (position: Pager<Row>, callOptions?: CallOptions) =>
    (running = load(position, callOptions))

  /** Goes back for as many more pages as it takes to meet a known row, when others have taken some away. */
  async function readPages(position: Pager<Row>, callOptions?: CallOptions) {
    const read = (pageNum: number) => fetchPage({ ...list.search, pageNum, pageSize }, callOptions)
    const { from, to } = pagesDue(position)
    const replies: Reply[] = await Promise.all(
      Array.from({ length: to - from + 1 }, (_, index) => read(from + index)),
    )
    for (let before = from - 1; before > 0; before--) {
      if (followsOn(position, replies[0]?.rows ?? [], rules)) break
      replies.unshift(await read(before))
    }
    return replies
  }

  function showPages(position: Pager<Row>, replies: Reply[]) {
    const pages = replies.map(({ rows }) => rows ?? [])
    const now = withPages<Row>(position, pages, { ...rules, total: replies.at(-1)?.total })
    Object.assign(list, now, { failed: false, refused: false })
    onPages?.(replies)
  }

  async function load(position: Pager<Row>, callOptions?: CallOptions): Promise<void> {
    const isCurrent = latest.take()
    Object.assign(list, position, { loading: true, failed: false })
    const read = await attempt(readPages({ ...list }, callOptions))
    if (!isCurrent()) return
    Object.assign(list, { loading: false, failed: !read.ok, refused: !read.ok && isRefusal(read.error) })
    if (!read.ok) {
      // A reload leaves the rows of all pages, and so does the next try.
      if (list.pageNum === 0)
        list.firstPages = Math.max(list.firstPages, Math.ceil(list.rows.length / pageSize))
      return
    }

    const listedBefore = list.pageNum === 0 ? 0 : list.rows.length
    showPages(list, read.value)
    // A page that added no row would leave the user at the bottom with nothing to scroll to.
    if (list.rows.length === listedBefore) await list.loadMore(callOptions)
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
