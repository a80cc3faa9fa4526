/*
 * Describes receipts and payments as data, so that one set of form functions can serve both. Each
 * config names the partner, the time and amount fields and the kinds of source bill it can settle.
 * The lookups below lead from a bill type to its config, and from a row's bizType to its source
 * and label.
 */
import { partnerFields, type PartnerFields } from './partners'
import type { ErpTimeField } from './records'

// Every text here stays Chinese in every language.

/** A kind of bill that a receipt or payment can settle. */
export interface FinanceSource {
  key: 'saleOut' | 'saleReturn' | 'purchaseIn' | 'purchaseReturn'
  /**
   * Stored on every row as the kind of its source bill, so it has to agree with what the server
   * uses.
   */
  bizType: number
  bizLabel: string
  title: string
  buttonLabel: string
  timeField: ErpTimeField
  /** On the source bill: what has been settled of it so far. */
  historyPriceField: 'receiptPrice' | 'paymentPrice' | 'refundPrice'
  historyPriceLabel: string
}

export interface FinanceBillConfig {
  title: string
  partner: PartnerFields
  timeField: ErpTimeField
  timeLabel: string
  /** On a row, and on the bill: what it settles. */
  currentPriceField: 'receiptPrice' | 'paymentPrice'
  currentPriceLabel: string
  /** On a row: what had been settled before. */
  historyPriceField: 'receiptedPrice' | 'paidPrice'
  historyPriceLabel: string
  /**
   * Typed as never empty, so the first source can be used without a check.
   */
  selectorSources: [FinanceSource, ...FinanceSource[]]
}

/**
 * Shared by sales and purchase returns: what has been settled of a return is its refundPrice,
 * whichever bill settles it.
 */
const refunded = {
  timeField: 'returnTime',
  historyPriceField: 'refundPrice',
  historyPriceLabel: '已退款',
} as const

/**
 * receiptPrice has two roles here: on a row of the receipt it is the amount settled now, on the
 * delivery the sum settled so far.
 */
const receipt: FinanceBillConfig = {
  title: '收款单',
  partner: partnerFields.customer,
  timeField: 'receiptTime',
  timeLabel: '收款时间',
  currentPriceField: 'receiptPrice',
  currentPriceLabel: '本次收款',
  historyPriceField: 'receiptedPrice',
  historyPriceLabel: '历史已收',
  selectorSources: [
    {
      key: 'saleOut',
      bizType: 21,
      bizLabel: '销售出库',
      title: '选择销售出库单',
      buttonLabel: '销售出库单',
      timeField: 'outTime',
      historyPriceField: 'receiptPrice',
      historyPriceLabel: '已收金额',
    },
    {
      key: 'saleReturn',
      bizType: 22,
      bizLabel: '销售退货',
      title: '选择销售退货单',
      buttonLabel: '销售退货单',
      ...refunded,
    },
  ],
}

/**
 * Mirrors the receipt for suppliers; paymentPrice has the same two roles, on the row and on the
 * purchase receipt.
 */
const payment: FinanceBillConfig = {
  title: '付款单',
  partner: partnerFields.supplier,
  timeField: 'paymentTime',
  timeLabel: '付款时间',
  currentPriceField: 'paymentPrice',
  currentPriceLabel: '本次付款',
  historyPriceField: 'paidPrice',
  historyPriceLabel: '历史已付',
  selectorSources: [
    {
      key: 'purchaseIn',
      bizType: 11,
      bizLabel: '采购入库',
      title: '选择采购入库单',
      buttonLabel: '采购入库单',
      timeField: 'inTime',
      historyPriceField: 'paymentPrice',
      historyPriceLabel: '已付金额',
    },
    {
      key: 'purchaseReturn',
      bizType: 12,
      bizLabel: '采购退货',
      title: '选择采购退货单',
      buttonLabel: '采购退货单',
      ...refunded,
    },
  ],
}

export const FINANCE_BILL_TYPES = { receipt: 'receipt', payment: 'payment' } as const

/**
 * Any value other than "payment", even a missing one, gives the receipt.
 */
export const getFinanceBillConfig = (type: unknown) =>
  type === FINANCE_BILL_TYPES.payment ? payment : receipt

/**
 * Number accepts a type given as text, so "21" finds the delivery. A null becomes 0 and undefined
 * NaN, and neither finds a source.
 */
export const findSource = ({ selectorSources }: FinanceBillConfig, bizType: unknown) =>
  selectorSources.find((source) => source.bizType === Number(bizType))

/**
 * A type that the config does not list, such as 11 on a receipt, shows as "--".
 */
export const getBizLabel = (config: FinanceBillConfig, bizType: unknown) =>
  findSource(config, bizType)?.bizLabel ?? '--'
