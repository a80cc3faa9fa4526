/*
 * Turns receipts and payments into forms and back, and governs which source bills may be settled
 * on them. A source bill is first tested by canAppendFinanceItem and then appended by
 * applyFinanceSourceRow, which proposes the open amount and gives a form without a partner that of
 * the bill. When the source is read again, renewFinanceItem refreshes its row. The config supplies
 * the field names for either kind of bill, so the form itself is the same for both. Amounts are
 * text until the payload parses them, which is why the checks have to come first.
 */
import { filled, type Check } from '@/domain/checks'
import { toArray, type MaybeId } from '@/domain/values'
import { decimal, firstText, hasRows, rowChecks, timeChecks } from './checks'
import { parseDecimal, readDecimal, remainderOf } from './decimal'
import { formatDateTime, type ErpInfoItem } from './display'
import { toBillTime, toDateClock, toEditInputValue, type DateClock } from './erpBillEdit'
import { isSameErpId } from './erpId'
import { getBizLabel, type FinanceBillConfig, type FinanceSource } from './financeConfig'
import { propose } from './proposals'
import type { ErpBill, ErpBillItem } from './records'
import { newRowKey, type FormRow } from './rows'

// Every text here stays Chinese in every language.

/** The settlement of one source bill. The wire names its two amounts by the kind of bill. */
export interface FinanceItem extends FormRow {
  /**
   * Only together with bizId does it identify the source bill, as bills of different kinds can
   * share an id.
   */
  bizType?: number | null
  bizId: MaybeId
  /**
   * For display, like the label and the total: none of the three is sent back.
   */
  bizNo: string
  bizLabel: string
  /** Whose bill it is, as it was last read. A stored row does not tell. */
  partnerId?: MaybeId
  totalPrice: string
  /**
   * Settled before this bill. It is sent back along with the current amount.
   */
  historyPrice: string
  /**
   * What this bill settles, as typed; it can be empty or unreadable until the checks have passed.
   */
  currentPrice: string
  remark: string
}

export interface FinanceForm extends DateClock {
  id: MaybeId
  /** No control sets it: it goes back as it was loaded. */
  financeUserId: MaybeId
  accountId: MaybeId
  /**
   * Once it is set, every further source bill must belong to the same partner.
   */
  partnerId: MaybeId
  partnerName: string
  discountPrice: string
  remark: string
  items: FinanceItem[]
}

/**
 * A missing amount shows as "0", so a discount that was never set starts out valid.
 */
const amountText = (amount: unknown) => toEditInputValue(amount, '0')

/**
 * The two amounts are read by the names in the config, such as receiptedPrice and receiptPrice on
 * a receipt. partnerId stays unset here; only a row built from a source bill gets one.
 */
const toFinanceItem = (config: FinanceBillConfig, item: ErpBillItem): FinanceItem => ({
  key: newRowKey(),
  id: item.id,
  bizType: item.bizType,
  bizId: item.bizId,
  bizNo: item.bizNo ?? '',
  bizLabel: getBizLabel(config, item.bizType),
  totalPrice: amountText(item.totalPrice),
  historyPrice: amountText(item[config.historyPriceField]),
  currentPrice: amountText(item[config.currentPriceField]),
  remark: item.remark ?? '',
})

/** Given an empty record, it makes the form of a new bill. */
export const mapFinanceDetailToForm = (config: FinanceBillConfig, bill: ErpBill, now: Date): FinanceForm => ({
  id: bill.id ?? null,
  financeUserId: bill.financeUserId ?? null,
  accountId: bill.accountId ?? null,
  partnerId: bill[config.partner.idField] ?? null,
  partnerName: bill[config.partner.nameField] ?? '',
  ...toDateClock(bill[config.timeField], now),
  discountPrice: amountText(bill.discountPrice),
  remark: bill.remark ?? '',
  items: toArray<ErpBillItem>(bill.items).map((item) => toFinanceItem(config, item)),
})

/**
 * The settled amount is read by the source's own field, which for a return is refundPrice and
 * differs from the one on the row. With a total of 0.3 and 0.1 settled, 0.2 is open; a missing
 * amount counts as 0.
 */
const getFinanceRemainValue = (source: FinanceSource, bill: ErpBill) =>
  remainderOf(bill.totalPrice, bill[source.historyPriceField])

/** Proposes all that is still open. */
const buildFinanceItem = (config: FinanceBillConfig, source: FinanceSource, bill: ErpBill): FinanceItem => ({
  ...toFinanceItem(config, {
    id: null,
    bizType: source.bizType,
    bizId: bill.id,
    bizNo: bill.no,
    totalPrice: bill.totalPrice,
    [config.historyPriceField]: bill[source.historyPriceField],
    [config.currentPriceField]: getFinanceRemainValue(source, bill),
  }),
  partnerId: bill[config.partner.idField],
  proposed: ['currentPrice'],
})

/** Follows the source bill, and keeps an amount that was typed. */
export function renewFinanceItem(
  config: FinanceBillConfig,
  source: FinanceSource,
  row: FinanceItem,
  bill: ErpBill,
) {
  // The row is rebuilt from the fresh bill only to take these four values. Its key, id, remark and
  // reference to the source stay as they are.
  const { partnerId, totalPrice, historyPrice, currentPrice } = buildFinanceItem(config, source, bill)
  // The current amount must go through propose and not into the spread, which would overwrite what
  // somebody typed.
  return propose({ ...row, partnerId, totalPrice, historyPrice }, { currentPrice })
}

/**
 * A form without a partner accepts anyone. Once it has one, a blank partner counts as another,
 * because a blank id matches nothing.
 */
export const isOtherPartner = (form: FinanceForm, partnerId: MaybeId) =>
  !!form.partnerId && !isSameErpId(form.partnerId, partnerId)

/** Why the source bill may not be added, or the empty text. */
export function canAppendFinanceItem(
  { title, partner, currentPriceLabel }: FinanceBillConfig,
  form: FinanceForm,
  source: FinanceSource,
  bill: ErpBill,
): string {
  // Comes before the other tests, so a bill of another partner gets this answer even if it is
  // settled as well.
  if (isOtherPartner(form, bill[partner.idField])) return `${title}只能选择同一个${partner.label}`
  const name = `${source.bizLabel}“${bill.no ?? ''}”`
  // Both the id and the kind have to match. Number lets a type that arrived as text be compared,
  // and a missing type matches no source.
  if (form.items.some((row) => isSameErpId(row.bizId, bill.id) && Number(row.bizType) === source.bizType)) {
    return `${name}已存在`
  }
  // The remainder never falls below 0, so an overpaid bill is refused like one that is exactly
  // settled. For the message, "本次收款" is cut to "收款".
  return getFinanceRemainValue(source, bill) > 0
    ? ''
    : `${name}已结清，无需继续${currentPriceLabel.replace('本次', '')}`
}

/** A form without a partner takes that of the bill. */
export const applyFinanceSourceRow = (
  config: FinanceBillConfig,
  form: FinanceForm,
  source: FinanceSource,
  bill: ErpBill,
): FinanceForm => ({
  ...form,
  partnerId: form.partnerId || (bill[config.partner.idField] ?? null),
  partnerName: form.partnerName || (bill[config.partner.nameField] ?? ''),
  items: [...form.items, buildFinanceItem(config, source, bill)],
})

/** An amount may exceed what is open: the server decides about that. */
export const financeChecks = (
  { partner, timeLabel, currentPriceLabel }: FinanceBillConfig,
  form: FinanceForm,
): Check<FinanceForm>[] => [
  filled('partnerId', () => `请选择${partner.label}`),
  filled('accountId', () => '请选择结算账户'),
  ...timeChecks(timeLabel),
  hasRows(`至少保留一条${currentPriceLabel}明细`),
  ...rowChecks(form.items, (number) => [
    { fails: (row) => !row.bizType || !row.bizId, text: () => `第 ${number} 行业务单据不能为空` },
    {
      // Catches a source bill whose partner changed after it was added, once the row has been
      // renewed. Rows with no known partner, such as stored ones, are passed over.
      fails: (row) => !!row.partnerId && isOtherPartner(form, row.partnerId),
      text: () => `第 ${number} 行业务单据已改属其他${partner.label}`,
      anchor: 'currentPrice',
    },
    {
      // An empty amount reads as 0 and fails here. An unreadable one is NaN, for which the
      // comparison is false, so it passes on to the format check at the end of the list.
      fails: (row) => readDecimal(row.currentPrice) <= 0,
      text: () => `第 ${number} 行${currentPriceLabel}必须大于 0`,
      anchor: 'currentPrice',
    },
  ]),
  decimal('discountPrice', '优惠金额'),
  ...rowChecks(form.items, () => [decimal('currentPrice', currentPriceLabel)]),
]

/** @public */
export const validateFinanceForm = (config: FinanceBillConfig, form: FinanceForm) =>
  firstText(financeChecks(config, form), form)

/**
 * Expects a form that has passed its checks, since parseDecimal turns an unreadable amount into 0.
 * Unlike in an order, a missing id is sent as null. Totals are not included, neither the bill's
 * nor those of the rows.
 */
export const buildFinancePayload = (config: FinanceBillConfig, form: FinanceForm) => ({
  id: form.id,
  financeUserId: form.financeUserId,
  accountId: form.accountId,
  [config.partner.idField]: form.partnerId,
  [config.timeField]: toBillTime(form),
  discountPrice: parseDecimal(form.discountPrice),
  remark: form.remark,
  items: form.items.map((row) => ({
    id: row.id ?? null,
    bizType: row.bizType,
    bizId: row.bizId,
    [config.historyPriceField]: parseDecimal(row.historyPrice),
    [config.currentPriceField]: parseDecimal(row.currentPrice),
    remark: row.remark,
  })),
})

/**
 * A new bill has no number yet, so a text stands in its place. The date and clock joined by a
 * space are exactly the 16 characters that formatDateTime keeps.
 */
export const buildFinanceBaseInfo = (
  { title, partner, timeLabel }: FinanceBillConfig,
  form: FinanceForm,
  isCreate: boolean,
): ErpInfoItem[] => [
  { label: partner.label, value: form.partnerName },
  { label: `${title}编号`, value: isCreate ? '提交后自动生成' : form.id },
  { label: timeLabel, value: formatDateTime(`${form.date} ${form.clock}`) },
]
