import type { MaybeId } from '@/domain/values'
import type { Proposing } from './proposals'
import type { ErpBillItem, ErpProduct, Identified } from './records'

export interface FormRow extends Identified, Proposing {
  /** Tells the row from the others while rows come and go. It is never sent. */
  key: number
}

let lastKey = 0
export const newRowKey = () => ++lastKey

/** A new list with one row changed. The others stay the same objects, so they are not drawn again. */
export const replaceRow = <Row extends FormRow>(rows: readonly Row[], changed: Row) =>
  rows.map((row) => (row.key === changed.key ? changed : row))

/** Each row as a field of the bill: two people may then change different ones, as `checkEdit` compares by field. */
export const splitRows = ({ items, ...bill }: { items: readonly object[] }): object => ({ ...bill, ...items })

/** What `splitRows` has split, as it is sent. */
export function joinRows<Bill extends object>(bill: Bill): Bill {
  const isRow = ([name]: [string, unknown]) => /^\d+$/.test(name)
  const fields = Object.entries(bill)
  const items = fields.filter(isRow).map(([, row]) => row)
  return items.length > 0
    ? ({ ...Object.fromEntries(fields.filter((field) => !isRow(field))), items } as Bill)
    : bill
}

export interface RowProduct {
  productId: MaybeId
  productUnitId: MaybeId
  productName: string
  productBarCode: string
  productUnitName: string
}

export const productOfItem = (item: ErpBillItem): RowProduct => ({
  productId: item.productId,
  productUnitId: item.productUnitId,
  productName: item.productName ?? '',
  productBarCode: item.productBarCode ?? '',
  productUnitName: item.productUnitName ?? '',
})

export const pickedProduct = (product: ErpProduct): RowProduct => ({
  productId: product.id ?? null,
  productUnitId: product.unitId ?? product.productUnitId ?? null,
  productName: product.name ?? '',
  productBarCode: product.barCode ?? '',
  productUnitName: product.unitName ?? '',
})
