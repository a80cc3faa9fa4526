/** How far a list has read into the server's pages, whose rows others add to and take from meanwhile. */
export interface Pager<Row> {
  rows: Row[]
  total: number
  hasMore: boolean
  /** The last page that arrived; 0 before the first, which replaces all rows. */
  pageNum: number
  /** How many pages are read at the start; 0 until a start was made. */
  firstPages: number
  /** The keys of all rows that have arrived, listed or not, in the server's order. */
  known: ReadonlySet<unknown>
}

export interface RowRules<Row> {
  /** Rows that fail it are not listed, but still count towards the server's total. */
  filter?: (row: Row) => boolean
  /** Tells a row that is read again. */
  keyOf: (row: Row) => unknown
}

export const emptyPager = <Row>(): Pager<Row> => ({
  rows: [],
  total: 0,
  hasMore: false,
  pageNum: 0,
  firstPages: 0,
  known: new Set(),
})

export const fromStart = <Row>(pager: Pager<Row>, firstPages = 1): Pager<Row> => ({
  ...pager,
  hasMore: true,
  pageNum: 0,
  firstPages,
  known: new Set(),
})

/** All pages that have been read are read anew. */
export const readAgain = <Row>(pager: Pager<Row>) => fromStart(pager, pager.pageNum || pager.firstPages)

/** The next page comes with the one before it, which shows whether rows have moved up since. */
export const pagesDue = ({ pageNum, firstPages }: Pager<unknown>) =>
  pageNum === 0 ? { from: 1, to: firstPages } : { from: pageNum, to: pageNum + 1 }

/** Whether no unread row stands before these. */
export const followsOn = <Row>({ known }: Pager<Row>, [first]: readonly Row[], { keyOf }: RowRules<Row>) =>
  first !== undefined && known.has(keyOf(first))

/** Takes pages that follow on, and lists what now stands behind the last known row. The listed rows stay in place. */
export function withPages<Row>(
  pager: Pager<Row>,
  pages: readonly (readonly Row[])[],
  {
    pageSize,
    total,
    filter = () => true,
    keyOf,
  }: RowRules<Row> & { pageSize: number; total?: number | null },
): Pager<Row> {
  const { to: pageNum } = pagesDue(pager)
  const last = pages.at(-1) ?? []
  const earlier = pages.slice(0, -1).flat()
  const earlierKeys = earlier.map(keyOf)
  const lastKnown = [...pager.known].findLast((key) => earlierKeys.includes(key))
  const behind = [...earlier.slice(earlierKeys.indexOf(lastKnown) + 1), ...last]
  const arrived = new Map(
    behind.map((row) => [keyOf(row), row] as const).filter(([key]) => !pager.known.has(key)),
  )
  const received = (pageNum - 1) * pageSize + last.length
  return {
    ...pager,
    rows: [...(pager.pageNum === 0 ? [] : pager.rows), ...[...arrived.values()].filter(filter)],
    total: total ?? received,
    // An empty page ends the list even when the total promises more, as does the last one given again.
    hasMore: last.some((row) => !earlierKeys.includes(keyOf(row))) && received < (total ?? received),
    pageNum,
    known: new Set([...pager.known, ...arrived.keys()]),
  }
}
