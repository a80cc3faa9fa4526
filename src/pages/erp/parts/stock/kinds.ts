import { stockCheckApi, stockInApi, stockMoveApi, stockOutApi } from '@/api/erp/stockApi'
import { getStockBillConfig, type StockBillConfig } from '@/domain/erp/stockBill'
import { fillIn, tr } from '@/locales'
import { usePage } from '@/platform/pages'
import { wordingOf, type BillKind } from '../resource'

export interface StockKind extends BillKind {
  config: StockBillConfig
}

const rightsAndCalls = {
  in: { rights: 'stockIn', api: stockInApi },
  out: { rights: 'stockOut', api: stockOutApi },
  move: { rights: 'stockMove', api: stockMoveApi },
  check: { rights: 'stockCheck', api: stockCheckApi },
} as const

/** The kind that the route's `billType` names. Its title stays Chinese, inside sentences that are translated. */
export function stockBillsOfRoute(): StockKind {
  const billType = usePage().query.billType || 'in'
  const config = getStockBillConfig(billType)
  const { title } = config
  const titled = (sentence: string) => fillIn(sentence, { title })
  const trace = (action: string) => ({ page: `App${title}${tr('编辑')}`, action: action + title })
  return {
    ...rightsAndCalls[config.billType],
    config,
    detailPath: '/pages/erp/stock/bill-detail',
    editPath: '/pages/erp/stock/bill-edit',
    query: { billType },
    invalidIdText: titled(tr('{title}编号无效')),
    ...wordingOf(title, titled(tr('获取{title}详情失败')), {
      create: { trace: trace(tr('创建')) },
      update: { trace: trace(tr('保存')) },
    }),
  }
}
