/** How far a list has read into the server's pages. Each function here gives the position after one step. */
export interface Pager<Row> {
  rows: Row[]
  total: number
  hasMore: boolean
  /** The last page that arrived; 0 before the first. */
  pageNum: number
  /** How many rows the server has sent, listed or not. */
  received: number
  /** The rows from this index on only stand in until the next page replaces them. */
  staleFrom: number | null
  /** How many rows have left their place since the last page, so that those behind them moved up. */
  shift: number
}

export interface RowRules<Row> {
  /** Rows that fail it are not listed, but still count towards the server's total. */
  filter?: (row: Row) => boolean
  /** For rows that shift between pages while the user reads: a row whose key is listed is not listed again. */
  keyOf?: (row: Row) => unknown
}

export const emptyPager = <Row>(): Pager<Row> => ({
  rows: [],
  total: 0,
  hasMore: false,
  pageNum: 0,
  received: 0,
  staleFrom: null,
  shift: 0,
})

function rewind<Row>(pager: Pager<Row>, pageNum: number, pageSize: number): Pager<Row> {
  return { ...pager, pageNum, received: pageNum * pageSize, hasMore: true, shift: 0 }
}

/** The next page is the first, and replaces every row. */
export const fromStart = <Row>(pager: Pager<Row>): Pager<Row> => ({ ...rewind(pager, 0, 0), staleFrom: 0 })

/** The next page is the last one again, and replaces only its own rows. */
export function fromLastPage<Row>(pager: Pager<Row>, pageSize: number): Pager<Row> {
  const isRewound = pager.staleFrom !== null
  const pageNum = isRewound ? pager.pageNum : Math.max(0, pager.pageNum - 1)
  return { ...rewind(pager, pageNum, pageSize), staleFrom: pageNum * pageSize }
}

/** Rows that left the server's list let the others move up; this goes back for those that would be skipped. */
export function caughtUp<Row>(pager: Pager<Row>, pageSize: number): Pager<Row> {
  if (pager.shift === 0) return pager
  return rewind(pager, Math.max(0, pager.pageNum - Math.ceil(pager.shift / pageSize)), pageSize)
}

export const settledRows = <Row>({ rows, staleFrom }: Pager<Row>) => rows.slice(0, staleFrom ?? rows.length)

export function withPage<Row>(
  pager: Pager<Row>,
  page: { rows: readonly Row[]; total?: number | null },
  { filter = () => true, keyOf }: RowRules<Row>,
): Pager<Row> {
  const earlier = settledRows(pager)
  const listed = new Set(keyOf && earlier.map(keyOf))
  const received = pager.received + page.rows.length
  const total = page.total ?? received
  return {
    ...pager,
    rows: [...earlier, ...page.rows.filter((row) => filter(row) && !listed.has(keyOf?.(row)))],
    total,
    // An empty page ends the list even when the total promises more. A shift meanwhile may have hidden a row.
    hasMore: page.rows.length > 0 && (received < total || pager.shift > 0),
    pageNum: pager.pageNum + 1,
    received,
    staleFrom: null,
  }
}
