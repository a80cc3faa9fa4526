import { stockCheckApi, stockInApi, stockMoveApi, stockOutApi } from '@/api/erp/stockApi'
import { getStockBillConfig, type StockBillConfig } from '@/domain/erp/stockBill'
import { spaced, tr } from '@/locales'
import { usePage } from '@/platform/pages'
import type { BillKind, EditTexts } from '../resource'

export interface StockKind extends BillKind {
  config: StockBillConfig
}

const servers = {
  in: { rights: 'stockIn', api: stockInApi },
  out: { rights: 'stockOut', api: stockOutApi },
  move: { rights: 'stockMove', api: stockMoveApi },
  check: { rights: 'stockCheck', api: stockCheckApi },
} as const

const editTexts = (title: string, mode: string, action: string): EditTexts => ({
  title: spaced(title, mode),
  denied: spaced(tr('暂无'), title, mode, tr('权限')),
  trace: { page: `App${title}${tr('编辑')}`, action: action + title },
})

/** The kind that the route's `billType` names. Its title stays Chinese, inside sentences that are translated. */
export function stockBillsOfRoute(): StockKind {
  const billType = usePage().query.billType || 'in'
  const config = getStockBillConfig(billType)
  const { title } = config
  return {
    ...servers[config.billType],
    config,
    detailPath: '/pages/erp/stock/bill-detail',
    editPath: '/pages/erp/stock/bill-edit',
    query: { billType },
    deniedText: spaced(tr('暂无'), title, tr('查看权限')),
    invalidIdText: spaced(title, tr('编号无效')),
    approveQuestion: spaced(tr('确认将这张'), title, tr('标记为已审核吗？')),
    reverseQuestion: spaced(tr('确认撤销这张'), title, tr('的审核状态吗？')),
    wording: {
      create: { ...editTexts(title, tr('新增'), tr('创建')), saveLabel: spaced(tr('创建'), title) },
      update: editTexts(title, tr('编辑'), tr('保存')),
      loadFailed: spaced(tr('获取'), title, tr('详情失败')),
    },
  }
}
