import type { Check } from '@/domain/checks'
import { isBlank, toArray } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import { rowAnchor } from './checks'
import { decimalDifference } from './decimal'
import type { GoodsRow } from './goodsRow'
import { propose } from './proposals'
import type { ErpBill, ErpBillItem } from './records'

/** A product in a warehouse, as one text to compare. */
const placeOf = ({ productId, warehouseId }: GoodsRow | ErpBillItem) => `${productId}@${warehouseId}`

/** Until then the book stands for what was counted. */
export const isCounted = ({ proposed }: GoodsRow) => !proposed?.includes('actualCount')

/** What a row needs a book for. Stock moves until the shelf is counted, so the count asks for a book of its own. */
const bookNeeded = (row: GoodsRow) => placeOf(row) + (isCounted(row) ? ' as counted' : '')

/** Marks a row as it was loaded. */
export const asStored = (row: GoodsRow): GoodsRow => ({
  ...row,
  books: { [bookNeeded(row)]: row.stockCount },
  countAtBook: row.actualCount,
  storedPlace: placeOf(row),
})

/** A row's `count` is what was counted, if anything, less the book (`stockCount`): a shortage is negative. */
export const withDifference = (row: GoodsRow): GoodsRow => ({
  ...row,
  count: isBlank(row.actualCount) ? '0' : String(decimalDifference(row.actualCount, row.stockCount)),
})

/** Enters the book that was looked up. */
export function withBook(row: GoodsRow, stockCount: GoodsRow['stockCount']) {
  const books = { ...row.books, [bookNeeded(row)]: stockCount }
  return withDifference({ ...row, stockCount, books, countAtBook: row.actualCount, present: undefined })
}

/** Also lets it stand for the counted quantity until somebody types that. What was counted keeps its own book. */
export function withBookCount(row: GoodsRow, stockCount: number) {
  const filled = propose(row, { actualCount: String(stockCount) })
  const earlier = isCounted(filled) ? filled.books?.[bookNeeded(filled)] : undefined
  return withBook(filled, earlier ?? stockCount)
}

/** What was counted since the row got its book. */
const countedSince = ({ actualCount, countAtBook }: GoodsRow) =>
  actualCount === countAtBook ? undefined : actualCount

/** Notes the stock at the moment of such a count. It becomes the row's book only if the user takes it. */
export const withPresent = (row: GoodsRow, stockCount: number): GoodsRow => ({
  ...row,
  present: { actualCount: row.actualCount, stockCount },
})

export const presentStock = (row: GoodsRow) =>
  countedSince(row) === undefined ? undefined : row.present?.stockCount

/** The user cannot know yet whether the stock had moved by then. */
export const lacksPresent = (row: GoodsRow) =>
  countedSince(row) !== undefined && row.present?.actualCount !== row.actualCount

/** Sets a row against the present book. What was counted against the old one has to be counted again. */
export const countAgain = (row: GoodsRow, stockCount: number) =>
  withBook(propose({ ...row, books: {}, actualCount: countedSince(row) }, { actualCount: '' }), stockCount)

/** The book that the row needs has not arrived, so its difference would be a false one. */
export const lacksBook = (row: GoodsRow) => row.books?.[bookNeeded(row)] !== row.stockCount

/** The rows whose product and warehouse an earlier one has already. Their numbers are counted from 1. */
function findRepeated(rows: readonly (GoodsRow | ErpBillItem)[]) {
  const places = rows.map(placeOf)
  return places.flatMap((place, index) => {
    const first = places.indexOf(place)
    return first < index ? [{ row: index + 1, other: first + 1 }] : []
  })
}

/** For whoever audits a count: each row is set against the whole book, so two of one place correct it twice. */
export const repeatedPlaces = ({ items }: ErpBill) =>
  findRepeated(toArray<ErpBillItem>(items)).map((numbers) =>
    fillIn(tr('第 {row} 行与第 {other} 行的产品和仓库相同，盈亏会重复计算。'), numbers),
  )

interface CountForm {
  items: readonly GoodsRow[]
}

/** The first that is new. Rows that were stored so cannot be merged by an edit, which is not refused for them. */
function findNewlyRepeated({ items }: CountForm) {
  const moved = items.map((row) => row.storedPlace !== placeOf(row))
  return findRepeated(items).find(({ row, other }) => moved[row - 1] || moved[other - 1])
}

export function repeatedPlace(form: CountForm): Check<CountForm>[] {
  const numbers = findNewlyRepeated(form)
  const repeated = numbers && form.items[numbers.row - 1]
  if (!repeated) return []
  return [
    {
      fails: (now) => !!findNewlyRepeated(now),
      text: () => fillIn(tr('第 {row} 行与第 {other} 行的产品和仓库相同，请合并为一行'), numbers),
      anchor: rowAnchor(repeated, 'warehouseId'),
    },
  ]
}
