import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'

interface PageReply {
  rows?: readonly unknown[] | null
  total?: number | null
}

type RowOf<Reply extends PageReply> = NonNullable<Reply['rows']>[number]

interface PagedListOptions<Reply extends PageReply> {
  fetch: (page: { pageNum: number; pageSize: number }) => Promise<Reply>
  pageSize?: number
  /** Rows that fail it are not listed, but still count towards the server's total. */
  filter?: (row: RowOf<Reply>) => boolean
  /** For rows that shift between pages while the user reads: a row whose key is listed is not listed again. */
  keyOf?: (row: RowOf<Reply>) => unknown
  /** Off: nothing is asked for until `reload`. */
  immediate?: boolean
  /** Hears every reply that was not superseded. */
  onPage?: (reply: Reply) => void
  /** For a list whose length is not the reply's `total`. */
  totalOf?: (reply: Reply) => number
}

export interface PagedList<Row = unknown> {
  /** Held shallowly: change a row through `replaceAt`. */
  rows: Row[]
  total: number
  loading: boolean
  /** The last load failed; `loadMore` asks for the same page again. */
  failed: boolean
  hasMore: boolean
  /** The last page that arrived; 0 until the first page of the latest `reload` has. */
  pageNum: number
  /** Starts again from page 1. The old rows stay until it arrives, unless `clear` is set. */
  reload(options?: { clear?: boolean }): Promise<void>
  /** Asks for the last page again and puts it in that page's place; the rows above stay. Not for use with `filter`. */
  reloadLastPage(): Promise<void>
  loadMore(): Promise<void>
  /**
   * Says that a row has left the server's list. The rows behind it have moved up a place, so the next
   * load goes back for those that would be skipped. Needs `keyOf`.
   */
  noteShift(): void
  removeAt(index: number): void
  replaceAt(index: number, row: Row): void
}

export function usePagedList<Reply extends PageReply>(
  options: PagedListOptions<Reply>,
): PagedList<RowOf<Reply>> {
  const {
    fetch: fetchPage,
    pageSize = 10,
    filter = () => true,
    immediate = true,
    onPage,
    totalOf,
    keyOf,
  } = options
  let latestLoad = 0
  let received = 0
  /** How many of the listed rows the next page leaves in place; `Infinity` once a page has arrived. */
  let keptRows = 0
  /** How many rows have left the server's list since the last load. */
  let shift = 0

  const list = shallowReactive<PagedList<RowOf<Reply>>>({
    rows: [],
    total: 0,
    loading: false,
    failed: false,
    hasMore: false,
    pageNum: 0,
    reload({ clear = false } = {}) {
      if (clear) Object.assign(list, { rows: [], total: 0 })
      return resumeAfter(0)
    },
    reloadLastPage: (): Promise<void> => resumeAfter(keptRows === Infinity ? list.pageNum - 1 : list.pageNum),
    async loadMore() {
      if (!list.hasMore || list.loading) return
      if (shift > 0) rewindTo(Math.max(0, list.pageNum - Math.ceil(shift / pageSize)))
      await loadNextPage()
    },
    noteShift: () => void shift++,
    removeAt(index) {
      if (!(index in list.rows)) return
      list.rows = list.rows.filter((_, at) => at !== index)
      list.total = Math.max(0, list.total - 1)
    },
    replaceAt(index, row) {
      list.rows = list.rows.map((held, at) => (at === index ? row : held))
    },
  })

  function rewindTo(pageNum: number) {
    Object.assign(list, { pageNum, hasMore: true })
    received = pageNum * pageSize
    shift = 0
  }

  function resumeAfter(pageNum: number) {
    rewindTo(pageNum)
    keptRows = received
    return loadNextPage()
  }

  /** Returns how many rows the filter kept. */
  function takePage(reply: Reply): number {
    const rows = reply.rows ?? []
    const earlier = list.rows.slice(0, keptRows)
    const listed = new Set(keyOf && earlier.map(keyOf))
    const kept = rows.filter((row) => filter(row) && !listed.has(keyOf?.(row)))
    received += rows.length
    list.rows = [...earlier, ...kept]
    keptRows = Infinity
    list.pageNum += 1
    list.total = totalOf?.(reply) ?? reply.total ?? received
    // An empty page ends the list even when the total promises more.
    list.hasMore = rows.length > 0 && received < list.total
    onPage?.(reply)
    return kept.length
  }

  async function loadNextPage(): Promise<void> {
    const load = ++latestLoad
    Object.assign(list, { loading: true, failed: false })
    // The request function has told the user why a call failed; the list only offers another try.
    const reply = await fetchPage({ pageNum: list.pageNum + 1, pageSize }).catch(() => null)
    if (load !== latestLoad) return
    Object.assign(list, { loading: false, failed: !reply })
    if (reply && takePage(reply) === 0) await list.loadMore()
  }

  if (getCurrentScope()) onScopeDispose(() => latestLoad++)
  // Deferred, so that `fetch` can read what the rest of `setup` and `onLoad` have yet to set.
  if (immediate) {
    queueMicrotask(() => {
      if (latestLoad === 0) void list.reload()
    })
  }

  return list
}
