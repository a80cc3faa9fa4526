import { listPurchaseIn, listPurchaseReturn } from '@/api/erp/purchaseApi'
import { listSaleOut, listSaleReturn } from '@/api/erp/saleApi'
import { isSameErpId } from '@/domain/erp/erpId'
import { renewFinanceItem, type FinanceItem } from '@/domain/erp/financeBill'
import { findSource, type FinanceBillConfig } from '@/domain/erp/financeConfig'

export const sourceLists = {
  saleOut: listSaleOut,
  saleReturn: listSaleReturn,
  purchaseIn: listPurchaseIn,
  purchaseReturn: listPurchaseReturn,
}

/** A new row as its source bill stands now. Without that bill it stays: the server says what has become of it. */
export async function readItemAgain(config: FinanceBillConfig, row: FinanceItem) {
  const source = findSource(config, row.bizType)
  if (!source || row.id) return row
  const page = await sourceLists[source.key]({ pageNo: 1, pageSize: 10, no: row.bizNo })
  const bill = page?.list?.find(({ id }) => isSameErpId(id, row.bizId))
  return bill ? renewFinanceItem(config, source, row, bill) : row
}
