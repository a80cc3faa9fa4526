import type { ErpEntryItem } from '@/components/vy-erp-entry-grid/vy-erp-entry-grid.vue'
import type { ErpTodoItem } from '@/components/vy-erp-todo-grid/vy-erp-todo-grid.vue'
import { BillStatus } from '@/domain/erp/erpAudit'
import {
  ERP_PERMISSIONS as RIGHTS,
  getStockBillPermission,
  getStockBillQueryPermissions,
} from '@/domain/permission/erp'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import type { RoutePath, RouteUrl } from '@/pageTable'
import { buildRoute } from '@/platform/pages'
import { hasAnyErpPermi } from '@/utils/permission/erp'
import { tab } from '@/utils/tab'

interface Target {
  path: RouteUrl
  permission: string | string[]
}

export type TodoTile = ErpTodoItem & Target

export function openTile({ path, permission, disabled }: Target & { disabled?: boolean }) {
  if (disabled) showToast(tr('该模块正在接入中'))
  else if (hasAnyErpPermi(permission)) void tab.navigateTo(path)
  else showToast(tr('暂无ERP访问权限'))
}

const unaudited = (key: string, title: string, list: RoutePath, permission: string, billType?: string) => ({
  key,
  title,
  path: buildRoute(list, { billType, status: BillStatus.unaudited }),
  permission,
})

export const todoTiles = (): TodoTile[] => [
  unaudited('purchase', tr('采购订单'), '/pages/erp/purchase/list', RIGHTS.purchaseOrderQuery),
  unaudited('sale', tr('销售订单'), '/pages/erp/sale/list', RIGHTS.saleOrderQuery),
  unaudited('receipt', tr('收款单'), '/pages/erp/finance/receipt/list', RIGHTS.financeReceiptQuery),
  unaudited('payment', tr('付款单'), '/pages/erp/finance/payment/list', RIGHTS.financePaymentQuery),
  unaudited('repair', tr('维修管理'), '/pages/erp/repair/list', RIGHTS.maintenanceOutQuery),
  {
    key: 'stock',
    title: tr('库存业务'),
    path: '/pages/erp/stock/todo',
    permission: getStockBillQueryPermissions(),
  },
]

const unauditedStockBills = (key: string, title: string, billType: string) =>
  unaudited(key, title, '/pages/erp/stock/bill-list', getStockBillPermission(billType), billType)

export const stockTodoTiles = () => [
  unauditedStockBills('stockIn', tr('其它入库'), 'in'),
  unauditedStockBills('stockOut', tr('其它出库'), 'out'),
  unauditedStockBills('stockMove', tr('库存调拨'), 'move'),
  unauditedStockBills('stockCheck', tr('库存盘点'), 'check'),
]

const entry = (title: string, symbol: string, list: RoutePath, permission: string, billType?: string) => ({
  title,
  symbol,
  path: buildRoute(list, { billType }),
  permission,
})

const stockBills = (title: string, symbol: string, billType: string) =>
  entry(title, symbol, '/pages/erp/stock/bill-list', getStockBillPermission(billType), billType)

export const entryTiles = (): (ErpEntryItem & Target)[] => [
  entry(tr('产品信息'), tr('产'), '/pages/erp/product/list', RIGHTS.productQuery),
  entry(tr('采购订单'), tr('采'), '/pages/erp/purchase/list', RIGHTS.purchaseOrderQuery),
  entry(tr('采购入库'), tr('入'), '/pages/erp/purchase/in-list', RIGHTS.purchaseInQuery),
  entry(tr('销售订单'), tr('销'), '/pages/erp/sale/list', RIGHTS.saleOrderQuery),
  entry(tr('销售出库'), tr('出'), '/pages/erp/sale/out-list', RIGHTS.saleOutQuery),
  entry(tr('库存台账'), tr('库'), '/pages/erp/stock/list', RIGHTS.stockQuery),
  stockBills(tr('其它入库'), tr('入'), 'in'),
  stockBills(tr('其它出库'), tr('出'), 'out'),
  stockBills(tr('库存调拨'), tr('拨'), 'move'),
  stockBills(tr('库存盘点'), tr('盘'), 'check'),
  entry(tr('收款单'), tr('款'), '/pages/erp/finance/receipt/list', RIGHTS.financeReceiptQuery),
  entry(tr('付款单'), tr('付'), '/pages/erp/finance/payment/list', RIGHTS.financePaymentQuery),
  entry(tr('维修管理'), tr('修'), '/pages/erp/repair/list', RIGHTS.maintenanceOutQuery),
]
