import { filled, required, type Check } from '@/domain/checks'
import { formatDate } from '@/domain/dates'
import { isBlank, toText, type MaybeId } from '@/domain/values'
import { firstText, hasRows, rowChecks, timeChecks } from './checks'
import type { ErpFooterAction } from './display'
import { isSameErpId } from './erpId'
import type { ErpOption } from './records'

/** "YYYY-MM-DD" and "HH:mm". */
export interface DateClock {
  date: string
  clock: string
}

export function extractDateTimeParts(time: unknown, date = '', clock = ''): DateClock {
  const text = toText(time)
  return text ? { date: text.slice(0, 10), clock: text.slice(11, 16) } : { date, clock }
}

/** @public */
export const createDefaultDateClock = (now: Date) => extractDateTimeParts(formatDate(now, true))

/** A bill's time for its form; one without a time gets the present. */
export function toDateClock(time: unknown, now: Date): DateClock {
  const { date, clock } = createDefaultDateClock(now)
  return extractDateTimeParts(time, date, clock)
}

export const toBillTime = ({ date, clock }: DateClock) => `${date}T${clock}:00`

/** A stored value as the text of its input. */
export const toEditInputValue = (value: unknown, fallback = '') => (isBlank(value) ? fallback : toText(value))

/** Where a picker opens: at the chosen option, else at the first. @public */
export const findSelectorIndex = (options: readonly ErpOption[] = [], id?: MaybeId) =>
  Math.max(
    0,
    options.findIndex((option) => isSameErpId(option.id, id)),
  )

export const findSelectorName = (options: readonly ErpOption[] = [], id?: MaybeId, fallback = '') =>
  options.find((option) => isSameErpId(option.id, id))?.name || fallback

export const defaultOptionId = (options: readonly ErpOption[]) =>
  options.find(({ defaultStatus }) => defaultStatus)?.id ?? null

/** An account that was chosen before the list arrived stays. */
export function preselectAccount(
  form: { accountId: MaybeId },
  { accounts }: { accounts: { rows: ErpOption[] } },
) {
  form.accountId ??= defaultOptionId(accounts.rows)
}

/** The footer's labels on an order, a receipt and a payment, where they stay Chinese in every language. */
export const newBillButtons = (saveLabel: string) => ({ cancelLabel: '返回列表', saveLabel })
export const storedBillButtons = { cancelLabel: '返回详情', saveLabel: '保存修改' }

/** A bill that is on its way cannot be saved yet, and one that did not load not at all. */
export function buildBillEditFooterActions(
  saving: boolean,
  { cancelLabel = '', saveLabel = '', loading = false, loadFailed = false } = {},
): ErpFooterAction[] {
  const cancel: ErpFooterAction = {
    key: 'cancel',
    label: cancelLabel || storedBillButtons.cancelLabel,
    type: 'info',
    plain: true,
    disabled: saving,
    loading: false,
  }
  const save: ErpFooterAction = {
    key: 'save',
    label: saveLabel || storedBillButtons.saveLabel,
    type: 'primary',
    plain: false,
    disabled: loading,
    loading: saving,
  }
  return loadFailed ? [cancel] : [cancel, save]
}

type BillToCheck = DateClock & {
  items: readonly { key?: number; warehouseId?: MaybeId; count?: unknown }[]
}

/** A count of 0 passes: the server decides about it. */
export const billChecks = (
  { items }: BillToCheck,
  { timeLabel = '时间', itemLabel = '明细' } = {},
): Check<BillToCheck>[] => [
  ...timeChecks(timeLabel),
  hasRows(`至少保留一条${itemLabel}`),
  ...rowChecks(items, () => [
    filled('warehouseId', () => '请选择明细仓库'),
    required('count', () => '请填写明细数量'),
  ]),
]

/** @public */
export const validateBillEditForm = (form: BillToCheck, labels = {}) =>
  firstText(billChecks(form, labels), form)
