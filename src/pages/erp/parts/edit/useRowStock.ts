import { getStockByProductWarehouse } from '@/api/erp/stockApi'
import type { GoodsRow, WarehouseField } from '@/domain/erp/goodsRow'
import { replaceRow } from '@/domain/erp/rows'
import { toNumber } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import type { CallOptions } from '@/utils/request'

interface RowChange {
  item: GoodsRow
  /** The warehouse that was chosen; none when the product was. */
  field?: WarehouseField
}

interface RowStockOptions {
  /** The warehouse whose stock the row shows. */
  warehouseField?: WarehouseField
  /** Enters the stock into the row, where more than `stockCount` follows from it. */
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
  /** By key: the row as it was at its latest change of product or warehouse. */
  const latestOfRow = new Map<number, GoodsRow>()

  return async function syncItemStock(
    { item, field = warehouseField }: RowChange,
    enterStock = withStock,
    options?: CallOptions,
  ) {
    if (field !== warehouseField) return
    latestOfRow.set(item.key, item)
    const warehouseId = item[warehouseField]
    if (!item.productId || !warehouseId) return
    const stock = await attempt(getStockByProductWarehouse(item.productId, warehouseId, options))
    const row = form.items.find(({ key }) => key === item.key)
    if (!stock.ok || !row || latestOfRow.get(item.key) !== item) return
    form.items = replaceRow(form.items, enterStock(row, toNumber(stock.value?.count)))
  }
}
