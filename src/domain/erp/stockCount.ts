import type { Check } from '@/domain/checks'
import { fillIn, tr } from '@/locales'
import { rowAnchor } from './checks'
import { decimalDifference } from './decimal'
import type { GoodsRow } from './goodsRow'
import { propose } from './proposals'

/** A product in a warehouse, as one text to compare. */
const placeOf = ({ productId, warehouseId }: GoodsRow) => `${productId}@${warehouseId}`

/** What a row needs a book for. Stock moves until the shelf is counted, so the count asks for a book of its own. */
export const bookNeeded = (row: GoodsRow) =>
  placeOf(row) + (row.proposed?.includes('actualCount') ? '' : ' as counted')

/** A row's `count` is what was counted less the book (`stockCount`): a shortage is negative. */
export const withDifference = (row: GoodsRow): GoodsRow => ({
  ...row,
  count: String(decimalDifference(row.actualCount, row.stockCount)),
})

/** Enters the book that was looked up. */
export const withBook = (row: GoodsRow, stockCount: number) =>
  withDifference({ ...row, stockCount, bookOf: bookNeeded(row) })

/** Also lets it stand for the counted quantity until somebody types that. */
export const withBookCount = (row: GoodsRow, stockCount: number) =>
  withBook(propose(row, { actualCount: String(stockCount) }), stockCount)

/** The book that the row needs has not arrived, so its difference would be a false one. */
export const lacksBook = (row: GoodsRow) => row.bookOf !== bookNeeded(row)

interface CountForm {
  items: readonly GoodsRow[]
}

/** The position of the first row whose product and warehouse an earlier one has already. */
function findRepeated({ items }: CountForm) {
  const places = items.map(placeOf)
  return places.findIndex((place, index) => places.indexOf(place) < index)
}

/** Each row of a count is set against the whole book: two of one place would take it off twice. */
export function repeatedPlace(form: CountForm): Check<CountForm>[] {
  const index = findRepeated(form)
  const repeated = form.items[index]
  if (!repeated) return []
  const other = form.items.findIndex((row) => placeOf(row) === placeOf(repeated)) + 1
  return [
    {
      fails: (now) => findRepeated(now) >= 0,
      text: () =>
        fillIn(tr('第 {row} 行与第 {other} 行的产品和仓库相同，请合并为一行'), { row: index + 1, other }),
      anchor: rowAnchor(repeated, 'warehouseId'),
    },
  ]
}
