import type { BillApi } from '@/api/erp/billApi'
import { purchaseInApi, purchaseOrderApi } from '@/api/erp/purchaseApi'
import { saleOrderApi, saleOutApi } from '@/api/erp/saleApi'
import { purchaseInRules, saleOutRules, type FulfilmentRules } from '@/domain/erp/fulfilment'
import { customer, supplier, type Partner } from '@/domain/erp/partners'
import { t, tr } from '@/locales'
import { wordingOf, type BillKind } from '../resource'

type ListText = 'listTitle' | 'search' | 'unit' | 'settled' | 'linkedOrder' | 'noLinkedOrder'
type DetailText = 'detailTitle' | 'orderNo'
type EditText = 'billId' | 'settings' | 'order' | 'date' | 'remarkPlaceholder' | 'limit' | 'noOrderYet'

/** A bill that receives goods against a purchase order, or delivers them against a sale order. */
export interface FulfilmentKind extends BillKind {
  orderApi: BillApi
  partner: Partner
  rules: FulfilmentRules
  /** How much of the bill has been paid. */
  settledField: 'paymentPrice' | 'receiptPrice'
  texts: Record<ListText | DetailText | EditText, string>
}

export const purchaseIns = (): FulfilmentKind => ({
  rights: 'purchaseIn',
  api: purchaseInApi,
  orderApi: purchaseOrderApi,
  detailPath: '/pages/erp/purchase/in-detail',
  editPath: '/pages/erp/purchase/in-edit',
  partner: supplier(),
  rules: purchaseInRules(),
  settledField: 'paymentPrice',
  ...wordingOf(tr('采购入库'), tr('获取入库详情失败'), { billName: tr('采购入库单') }),
  invalidIdText: tr('入库单编号无效'),
  texts: {
    listTitle: tr('采购入库'),
    search: tr('搜索采购入库单号'),
    unit: tr('条采购入库'),
    settled: tr('已付款'),
    linkedOrder: tr('关联采购：'),
    noLinkedOrder: tr('暂无关联单号'),
    detailTitle: tr('采购入库详情'),
    orderNo: tr('采购订单号'),
    billId: tr('入库单编号'),
    settings: tr('入库设置'),
    order: t('erp.purchase_order'),
    date: tr('入库日期'),
    remarkPlaceholder: '补充采购入库说明',
    limit: '可入库',
    noOrderYet: '请先选择采购订单',
  },
})

export const saleOuts = (): FulfilmentKind => ({
  rights: 'saleOut',
  api: saleOutApi,
  orderApi: saleOrderApi,
  detailPath: '/pages/erp/sale/out-detail',
  editPath: '/pages/erp/sale/out-edit',
  partner: customer(),
  rules: saleOutRules(),
  settledField: 'receiptPrice',
  ...wordingOf(tr('销售出库'), tr('获取出库详情失败'), { billName: tr('销售出库单') }),
  invalidIdText: tr('出库单编号无效'),
  texts: {
    listTitle: tr('销售出库'),
    search: tr('搜索出库单号'),
    unit: tr('条销售出库单'),
    settled: tr('已收金额'),
    linkedOrder: tr('关联销售：'),
    noLinkedOrder: '--',
    detailTitle: tr('销售出库详情'),
    orderNo: tr('销售订单号'),
    billId: tr('出库单编号'),
    settings: tr('出库设置'),
    order: t('erp.sale_order'),
    date: tr('出库日期'),
    remarkPlaceholder: '补充销售出库说明',
    limit: '可出库',
    noOrderYet: '请先选择销售订单',
  },
})
