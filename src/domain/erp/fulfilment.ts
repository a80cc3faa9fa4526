/*
 * Turns a purchase or sale order into a bill that receives or delivers what is still open on it. A
 * form starts in `toFulfilmentForm`, takes its rows from `applyOrder`, is judged by
 * `fulfilmentChecks` and leaves through `buildFulfilmentPayload`. One `FulfilmentRules` object
 * carries the differences between the two directions, so the same rules must accompany a form
 * through these steps. The `proposed` lists on the form and its rows decide what a newly applied
 * order may overwrite. A row whose quantity reads as 0 stays in the form but is not sent.
 */
import { filled, type Check } from '@/domain/checks'
import { toArray, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { chargeNumbers, toCharges, type Charges } from './charges'
import { rowAnchor, rowChecks } from './checks'
import { parseDecimal, readDecimal, remainderOf } from './decimal'
import { billChecks, toBillTime, toDateClock, type DateClock } from './erpBillEdit'
import { isSameErpId } from './erpId'
import { goodsNumbers, mapEditableItems, toGoodsItem, toGoodsRow, type GoodsRow } from './goodsRow'
import { propose, type Proposing } from './proposals'
import type { ErpBill, ErpBillItem } from './records'
import { productOfItem } from './rows'

/** What sets receiving against a purchase order apart from delivering against a sale order. */
export interface FulfilmentRules {
  partnerNameField: 'supplierName' | 'customerName'
  timeField: 'inTime' | 'outTime'
  /**
   * The order item's quantity that counts as already done; the rest of `count` is what a row may
   * take.
   */
  doneField: 'inCount' | 'outCount'
  hasSalesperson: boolean
  timeLabel: string
  itemLabel: string
  chooseOrderText: string
  /** The ends of sentences that begin with the row's number. */
  rowTexts: { noOrderItem: string; notPositive: string; overLimit: string }
}

/**
 * A function and not a constant, so that `tr` runs at each call and not once when the module
 * loads.
 */
export const purchaseInRules = (): FulfilmentRules => ({
  partnerNameField: 'supplierName',
  timeField: 'inTime',
  doneField: 'inCount',
  hasSalesperson: false,
  timeLabel: tr('入库时间'),
  itemLabel: tr('入库明细'),
  chooseOrderText: tr('请选择采购订单'),
  rowTexts: {
    noOrderItem: tr(' 行缺少采购订单项信息'),
    notPositive: tr(' 行入库数量必须大于 0'),
    overLimit: tr(' 行入库数量不能超过可入库数量'),
  },
})

export const saleOutRules = (): FulfilmentRules => ({
  partnerNameField: 'customerName',
  timeField: 'outTime',
  doneField: 'outCount',
  hasSalesperson: true,
  timeLabel: tr('出库时间'),
  itemLabel: tr('出库明细'),
  chooseOrderText: tr('请选择销售订单'),
  rowTexts: {
    noOrderItem: tr(' 行缺少销售订单项信息'),
    notPositive: tr(' 行出库数量必须大于 0'),
    overLimit: tr(' 行出库数量不能超过可出库数量'),
  },
})

/**
 * `orderNo`, `partnerName` and the `proposed` list serve the form alone; the payload leaves them
 * out.
 */
export interface FulfilmentForm extends DateClock, Charges, Proposing {
  id: MaybeId
  accountId: MaybeId
  saleUserId: MaybeId
  orderId: MaybeId
  orderNo: string
  partnerName: string
  items: GoodsRow[]
}

/** Given an empty record, it makes the form of a new bill. */
export const toFulfilmentForm = (rules: FulfilmentRules, bill: ErpBill, now: Date): FulfilmentForm => ({
  id: bill.id ?? null,
  accountId: bill.accountId ?? null,
  saleUserId: bill.saleUserId ?? null,
  ...toDateClock(bill[rules.timeField], now),
  orderId: bill.orderId ?? null,
  orderNo: bill.orderNo ?? '',
  partnerName: bill[rules.partnerNameField] ?? '',
  ...toCharges(bill),
  items: mapEditableItems(bill.items),
  // Until the user chooses one, the account follows the order.
  proposed: ['accountId'],
})

/**
 * One row for each item that is still open. Applying the same order again keeps what was typed, and proposes the rest
 * afresh; a row that others have completed meanwhile takes nothing more.
 */
export function applyOrder(
  rules: FulfilmentRules,
  form: FulfilmentForm,
  order: ErpBill,
  defaultWarehouseId: MaybeId,
): FulfilmentForm {
  function rowsFor(item: ErpBillItem): GoodsRow[] {
    // For 0.3 ordered and 0.1 done this is 0.2, where a plain subtraction would give
    // 0.19999999999999998.
    const limitCount = remainderOf(item.count, item[rules.doneField])
    // Rows are matched by order item, so applying a different order finds none of its items here
    // and starts fresh rows.
    const held = form.items.find((row) => isSameErpId(row.orderItemId, item.id))
    // A completed item gets no new row, but one that already has a row keeps it.
    if (limitCount === 0 && !held) return []
    const fresh = toGoodsRow(item)
    const { productPrice, taxPercent } = fresh
    const proposals = { warehouseId: defaultWarehouseId, productPrice, taxPercent, count: String(limitCount) }
    // The item's own id belongs to the order, so it moves to `orderItemId` and the bill's row
    // starts without an id. With the four fields marked as proposed, the proposals below replace
    // the full ordered quantity that `fresh` brought along. A held row from a stored bill has no
    // `proposed` list, so its entries stay and just its product and limit are renewed.
    const row = held ?? { ...fresh, id: null, orderItemId: item.id, proposed: Object.keys(proposals) }
    // Not by `propose`, which would fill in a quantity that was cleared on purpose.
    const open = Object.entries(proposals).filter(([field]) => row.proposed?.includes(field))
    const renewed = { ...row, ...productOfItem(item), limitCount, ...Object.fromEntries(open) }
    // Even a typed quantity is cleared once nothing is open. Left at 0.1 against a limit of 0, it
    // would fail the limit check and block the other rows.
    return [limitCount === 0 ? { ...renewed, count: '' } : renewed]
  }

  const applied = {
    ...form,
    orderId: order.id,
    orderNo: order.no ?? '',
    partnerName: order[rules.partnerNameField] ?? '',
    saleUserId: order.saleUserId ?? null,
    items: toArray<ErpBillItem>(order.items).flatMap(rowsFor),
  }
  // The order's account is entered while the field is blank or still a proposal; a chosen account
  // stays.
  return propose(applied, { accountId: order.accountId ?? form.accountId })
}

/** A row without a quantity is not part of this delivery. */
const isTaken = (row: GoodsRow) => readDecimal(row.count) !== 0

/**
 * `number` is the row's position counted from 1, as the messages show it.
 */
function countChecks({ rowTexts }: FulfilmentRules, number: number): Check<GoodsRow>[] {
  const inRow = (fault: string) => () => `${tr('第 ')}${number}${fault}`
  return [
    {
      fails: (row) => isTaken(row) && !row.orderItemId,
      text: inRow(rowTexts.noOrderItem),
      anchor: 'productId',
    },
    { fails: (row) => readDecimal(row.count) < 0, text: inRow(rowTexts.notPositive), anchor: 'count' },
    {
      // Rows loaded with a stored bill have no limit until an order is applied, and until then any
      // quantity passes.
      fails: (row) => readDecimal(row.count) > (row.limitCount ?? Infinity),
      text: inRow(rowTexts.overLimit),
      anchor: 'count',
    },
  ]
}

/**
 * The list is built around this very form, so it must be built anew when the form changes and run
 * on that same form. `rowChecks` gets the empty rows too, which keeps the numbers in step with the
 * form: a fault in the second row says 2 even if the first is empty.
 */
export function fulfilmentChecks(rules: FulfilmentRules, form: FulfilmentForm): Check<FulfilmentForm>[] {
  const taken = form.items.filter(isTaken)
  return [
    filled('orderId', () => rules.chooseOrderText),
    ...billChecks({ ...form, items: taken }, rules),
    {
      // With rows present but no quantity in them, the first row is named as the one to fill in.
      fails: ({ items }) => !items.some(isTaken),
      text: () => `${tr('第 ')}1${rules.rowTexts.notPositive}`,
      anchor: form.items[0] && rowAnchor(form.items[0], 'count'),
    },
    ...rowChecks(form.items, (number) => countChecks(rules, number)),
    ...chargeNumbers,
    ...goodsNumbers(taken),
  ]
}

/**
 * The rules choose the name of the time field, and spreading `false` adds nothing, so a purchase
 * bill has no `saleUserId` key at all.
 */
export const buildFulfilmentPayload = (rules: FulfilmentRules, form: FulfilmentForm) => ({
  id: form.id,
  accountId: form.accountId,
  ...(rules.hasSalesperson && { saleUserId: form.saleUserId }),
  [rules.timeField]: toBillTime(form),
  orderId: form.orderId,
  discountPercent: parseDecimal(form.discountPercent),
  otherPrice: parseDecimal(form.otherPrice),
  fileUrl: form.fileUrl,
  remark: form.remark,
  items: form.items.filter(isTaken).map(toGoodsItem),
})
