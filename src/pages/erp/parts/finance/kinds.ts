import { financePaymentApi, financeReceiptApi } from '@/api/erp/financeApi'
import { newBillButtons, storedBillButtons } from '@/domain/erp/erpBillEdit'
import { FINANCE_BILL_TYPES, getFinanceBillConfig, type FinanceBillConfig } from '@/domain/erp/financeConfig'
import { customer, supplier, type Partner } from '@/domain/erp/partners'
import { spaced, t, tr } from '@/locales'
import { wordingOf, type BillKind } from '../resource'

type ListText = 'listTitle' | 'search' | 'unit' | 'settled' | 'due'
type DetailText =
  'detailTitle' | 'info' | 'rowCount' | 'items' | 'noItems' | 'rowDue' | 'rowSettled' | 'otherSource'
type EditText = 'settings' | 'account' | 'date' | 'time' | 'total' | 'remarkPlaceholder' | 'partnerLocked'

/** A bill that takes money for goods delivered, or pays for goods received. */
export interface FinanceKind extends BillKind {
  config: FinanceBillConfig
  partner: Partner
  /** By a row's `bizType`: the four codes that this app writes, and the round ones (10, 20, …) of rows from elsewhere. */
  sourceLabels: Record<number, string>
  texts: Record<ListText | DetailText | EditText, string>
}

const writtenSources = () => ({
  11: tr('采购入库'),
  12: tr('采购退货'),
  21: tr('销售出库'),
  22: tr('销售退货'),
})

export const receipts = (): FinanceKind => ({
  rights: 'financeReceipt',
  api: financeReceiptApi,
  detailPath: '/pages/erp/finance/receipt/detail',
  editPath: '/pages/erp/finance/receipt/edit',
  config: getFinanceBillConfig(FINANCE_BILL_TYPES.receipt),
  partner: customer(),
  invalidIdText: tr('收款单编号无效'),
  sourceLabels: {
    ...writtenSources(),
    10: t('erp.sale_order'),
    20: tr('销售出库'),
    30: tr('销售退货'),
    40: tr('采购退货'),
    50: tr('采购入库'),
  },
  texts: {
    listTitle: tr('收款单'),
    search: tr('搜索收款单号'),
    unit: tr('条收款单'),
    settled: tr('实收金额'),
    due: tr('应收金额'),
    detailTitle: tr('收款详情'),
    info: tr('收款信息'),
    rowCount: tr('收款笔数'),
    items: tr('收款项'),
    noItems: tr('暂无收款项'),
    rowDue: tr('应收'),
    rowSettled: tr('已收'),
    otherSource: tr('业务收款'),
    settings: tr('收款设置'),
    account: tr('收款账户'),
    date: tr('收款日期'),
    time: tr('收款时间'),
    total: '本次收款合计',
    remarkPlaceholder: '补充收款说明',
    partnerLocked: tr('已选择收款项，如需切换客户请先清空明细'),
  },
  ...wordingOf(t('erp.receipt'), tr('获取收款单失败'), {
    create: newBillButtons(spaced('创建', t('erp.receipt'))),
    update: storedBillButtons,
  }),
})

export const payments = (): FinanceKind => ({
  rights: 'financePayment',
  api: financePaymentApi,
  detailPath: '/pages/erp/finance/payment/detail',
  editPath: '/pages/erp/finance/payment/edit',
  config: getFinanceBillConfig(FINANCE_BILL_TYPES.payment),
  partner: supplier(),
  invalidIdText: tr('付款单编号无效'),
  sourceLabels: {
    ...writtenSources(),
    10: t('erp.purchase_order'),
    20: tr('采购入库'),
    30: tr('采购退货'),
    40: tr('销售退货'),
  },
  texts: {
    listTitle: tr('付款单'),
    search: tr('搜索付款单号'),
    unit: tr('条付款单'),
    settled: tr('实付金额'),
    due: tr('应付金额'),
    detailTitle: tr('付款详情'),
    info: tr('付款信息'),
    rowCount: tr('付款笔数'),
    items: tr('付款项'),
    noItems: tr('暂无付款项'),
    rowDue: tr('应付'),
    rowSettled: tr('已付'),
    otherSource: tr('业务付款'),
    settings: tr('付款设置'),
    account: tr('付款账户'),
    date: tr('付款日期'),
    time: tr('付款时间'),
    total: '本次付款合计',
    remarkPlaceholder: '补充付款说明',
    partnerLocked: tr('已选择付款项，如需切换供应商请先清空明细'),
  },
  ...wordingOf(t('erp.payment'), tr('获取付款单失败'), {
    create: newBillButtons(spaced('创建', t('erp.payment'))),
    update: storedBillButtons,
  }),
})
