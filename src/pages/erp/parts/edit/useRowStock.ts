import { getStockByProductWarehouse } from '@/api/erp/stockApi'
import type { GoodsRow, WarehouseField } from '@/domain/erp/goodsRow'
import { replaceRow } from '@/domain/erp/rows'
import { toNumber } from '@/domain/values'
import { attempt } from '@/utils/attempt'

interface RowStockOptions {
  /** The warehouse whose stock the row shows. */
  warehouseField?: WarehouseField
  withStock?: (row: GoodsRow, stockCount: number) => GoodsRow
}

/**
 * Gives the handler of the items editor's product and warehouse changes, which looks up the row's stock. A reply
 * reaches only the row that asked, and only while it answers that row's latest question.
 */
export function useRowStock(
  form: { items: GoodsRow[] },
  {
    warehouseField = 'warehouseId',
    withStock = (row, stockCount) => ({ ...row, stockCount }),
  }: RowStockOptions = {},
) {
  const latestOfRow = new Map<number, GoodsRow>()

  return async function syncItemStock({
    item,
    field = warehouseField,
  }: {
    item: GoodsRow
    field?: WarehouseField
  }) {
    if (field !== warehouseField) return
    latestOfRow.set(item.key, item)
    const warehouseId = item[warehouseField]
    if (!item.productId || !warehouseId) return
    const stock = await attempt(getStockByProductWarehouse(item.productId, warehouseId))
    const row = form.items.find(({ key }) => key === item.key)
    if (!stock.ok || !row || latestOfRow.get(item.key) !== item) return
    form.items = replaceRow(form.items, withStock(row, toNumber(stock.value?.count)))
  }
}
