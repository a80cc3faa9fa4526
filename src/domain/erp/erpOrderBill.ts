/*
 * Carries a purchase or sales order from its record to an editable form, through the checks, and
 * back into the body that is sent. Both kinds share one form; the config picked by type names the
 * partner's fields, the labels and whether a salesperson applies. Numbers stay text while they are
 * edited and are parsed only in the payload, where an unreadable one silently becomes 0. The
 * checks must therefore pass before a payload is built.
 */
import { filled, type Check } from '@/domain/checks'
import { toArray, type MaybeId } from '@/domain/values'
import { decimal, firstText, hasRows, rowChecks, timeChecks } from './checks'
import { parseDecimal } from './decimal'
import type { ErpInfoItem } from './display'
import { findSelectorName, toBillTime, toDateClock, toEditInputValue, type DateClock } from './erpBillEdit'
import { orderRowChecks, orderRowNumbers, toOrderItem, toOrderRow, type ErpOrderItemRow } from './orderRow'
import { partnerFields } from './partners'
import type { ErpBill, ErpBillItem, ErpOption } from './records'

// Every text here stays Chinese in every language.

const configs = {
  purchase: {
    title: '采购订单',
    partner: partnerFields.supplier,
    timeLabel: '采购时间',
    hasSalesperson: false,
    defaultPriceField: 'purchasePrice',
  },
  sale: {
    title: '销售订单',
    partner: partnerFields.customer,
    timeLabel: '下单时间',
    hasSalesperson: true,
    defaultPriceField: 'salePrice',
  },
} as const

export type OrderType = keyof typeof configs

/**
 * Whatever is not exactly "sale", undefined included, is treated as a purchase.
 */
export const getOrderConfig = (type: unknown) => (type === 'sale' ? configs.sale : configs.purchase)

export interface ErpOrderForm extends DateClock {
  id: MaybeId
  /**
   * One field for both kinds; the record and the payload hold it under partner.idField, which is
   * supplierId for a purchase.
   */
  partnerId: MaybeId
  /** Shown while the option list lacks the partner. */
  partnerName: string
  /**
   * No check asks for an account, and without one the key is left out of the payload.
   */
  accountId: MaybeId
  /**
   * A purchase keeps the value it was loaded with, but its payload drops it.
   */
  saleUserId: MaybeId
  discountPercent: string
  /**
   * Empty means no deposit and is left out, whereas "0" is sent as 0.
   */
  depositPrice: string
  fileUrl: string
  remark: string
  items: ErpOrderItemRow[]
}

/** Given an empty record, it makes the form of a new order. */
export function mapOrderDetailToForm(type: OrderType, order: ErpBill, now: Date): ErpOrderForm {
  // The discount falls back to "0" but the deposit stays empty, because only the deposit tells
  // "none" from 0 when it is sent.
  const { partner } = getOrderConfig(type)
  return {
    id: order.id ?? null,
    partnerId: order[partner.idField] ?? null,
    partnerName: order[partner.nameField] ?? '',
    accountId: order.accountId ?? null,
    saleUserId: order.saleUserId ?? null,
    ...toDateClock(order.orderTime, now),
    discountPercent: toEditInputValue(order.discountPercent, '0'),
    depositPrice: toEditInputValue(order.depositPrice),
    fileUrl: order.fileUrl ?? '',
    remark: order.remark ?? '',
    items: toArray<ErpBillItem>(order.items).map(toOrderRow),
  }
}

/**
 * The order is the order of the answers, as the first failing check supplies the message. The rows
 * are walked twice so that a missing field in any row is told before a malformed number, including
 * one in the discount or deposit.
 */
export function orderChecks(type: OrderType, { items }: ErpOrderForm): Check<ErpOrderForm>[] {
  const { partner, timeLabel } = getOrderConfig(type)
  return [
    filled('partnerId', () => `请选择${partner.label}`),
    ...timeChecks(timeLabel),
    hasRows('至少维护一条商品明细'),
    ...rowChecks(items, orderRowChecks),
    decimal('discountPercent', '优惠率(%)'),
    decimal('depositPrice', '定金金额'),
    ...rowChecks(items, orderRowNumbers),
  ]
}

/** @public */
export const validateOrderForm = (type: OrderType, form: ErpOrderForm) =>
  firstText(orderChecks(type, form), form)

/** Unlike the other bills, an order leaves out what is empty. */
export function buildOrderPayload(type: OrderType, form: ErpOrderForm) {
  // Undefined keys vanish when the body becomes JSON. The text "0" is truthy, so a deposit of "0"
  // still passes the test for emptiness.
  const { partner, hasSalesperson } = getOrderConfig(type)
  return {
    id: form.id ?? undefined,
    [partner.idField]: form.partnerId,
    accountId: form.accountId ?? undefined,
    saleUserId: (hasSalesperson && form.saleUserId) || undefined,
    orderTime: toBillTime(form),
    discountPercent: parseDecimal(form.discountPercent),
    depositPrice: form.depositPrice ? parseDecimal(form.depositPrice) : undefined,
    fileUrl: form.fileUrl || undefined,
    remark: form.remark || undefined,
    items: form.items.map(toOrderItem),
  }
}

export function buildOrderBaseInfo(
  type: OrderType,
  form: ErpOrderForm,
  isCreate: boolean,
  { partnerOptions, userOptions }: { partnerOptions?: ErpOption[]; userOptions?: ErpOption[] } = {},
): ErpInfoItem[] {
  // Names come from the option lists when these hold the id; otherwise the partner falls back to
  // the name stored on the order, and only then to the placeholder.
  const { title, partner, hasSalesperson } = getOrderConfig(type)
  return [
    { label: '当前模式', value: `${isCreate ? '新增' : '编辑'}${title}` },
    {
      label: partner.label,
      value: findSelectorName(partnerOptions, form.partnerId, form.partnerName || '未选择'),
    },
    { label: '明细数量', value: `${form.items.length} 条` },
    {
      label: '销售员',
      value: hasSalesperson ? findSelectorName(userOptions, form.saleUserId, '未设置') : '不适用',
    },
  ]
}
