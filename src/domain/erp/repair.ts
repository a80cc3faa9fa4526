/*
 * Builds, checks and sends the bill for parts used in a repair, and prepares the choices of repair
 * type and car. `toRepairForm` opens a stored or empty bill, `repairChecks` judges it and
 * `buildRepairPayload` turns it into what is sent. Rows and charges share their handling with the
 * other stock bills. Unlike a bill against an order, this one sends its rows whatever their
 * quantity.
 */
import { filled, type Check } from '@/domain/checks'
import { isBlank, toArray, toNumber, type MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { chargeNumbers, toCharges, type Charges } from './charges'
import { parseDecimal } from './decimal'
import type { ErpTag } from './display'
import { billChecks, toBillTime, toDateClock, type DateClock } from './erpBillEdit'
import { goodsNumbers, mapEditableItems, toGoodsItem, type GoodsRow } from './goodsRow'
import type { ErpBill, ErpOption } from './records'

const RepairSource = { internal: 0, external: 1 } as const

/**
 * Any value but the number 1, null included, shows as internal.
 */
export const repairTag = (source: unknown): ErpTag =>
  source === RepairSource.external
    ? { label: tr('外部维修'), type: 'warning' }
    : { label: tr('内部维修'), type: 'primary' }

export const repairTypeOptions = () =>
  Object.values(RepairSource).map((id) => ({ id, name: repairTag(id).label }))

interface CarEntry {
  id?: MaybeId
  carNumber?: string | null
  label?: string | null
  children?: CarEntry[] | null
}

/** A flat or nested car tree as options, level by level. A group that has an id and a label is one too. */
export function normalizeCarOptions(level: readonly CarEntry[]): ErpOption[] {
  // Ends the recursion: an empty level has no children, so without this line the function would
  // call itself forever.
  if (level.length === 0) return []
  const own = level.flatMap(({ id, carNumber, label }) => {
    // An empty `carNumber` gives way to the label too.
    const name = carNumber || label
    return isBlank(id) || !name ? [] : [{ id, name }]
  })
  // Children are gathered from the whole level, even from entries that are not offered themselves,
  // so a group without an id still opens up its cars. Cars one level down follow after all entries
  // of this one.
  return [...own, ...normalizeCarOptions(level.flatMap(({ children }) => toArray<CarEntry>(children)))]
}

export interface RepairForm extends DateClock, Charges {
  id: MaybeId
  source: number
  customerId: MaybeId
  customerName: string
  accountId: MaybeId
  carId: MaybeId
  /** Stands for a car that the tree no longer holds. */
  carNumber: string
  items: GoodsRow[]
  /** No control changes these three. */
  maintenanceUserId: MaybeId
  /**
   * Carried from the stored bill into the payload, so that saving does not cut the bill off from
   * its order. `orderNo` is not sent.
   */
  orderId: MaybeId
  orderNo: string
}

/** Given an empty record, it makes the form of a new bill. */
export const toRepairForm = (bill: ErpBill, now: Date): RepairForm => ({
  id: bill.id ?? null,
  source: toNumber(bill.source),
  customerId: bill.customerId ?? null,
  customerName: bill.customerName ?? '',
  accountId: bill.accountId ?? null,
  carId: bill.carId ?? null,
  carNumber: bill.carNumber ?? '',
  ...toDateClock(bill.outTime, now),
  ...toCharges(bill),
  items: mapEditableItems(bill.items),
  maintenanceUserId: bill.maintenanceUserId ?? null,
  orderId: bill.orderId ?? null,
  orderNo: bill.orderNo ?? '',
})

/**
 * The customer and the account come first, and the number formats last. The rows are taken from
 * `form` when the list is built, so run it on that same form. The car has no check here.
 */
export const repairChecks = (form: RepairForm): Check<RepairForm>[] => [
  filled('customerId', () => tr('请选择客户')),
  filled('accountId', () => tr('请选择结算账户')),
  ...billChecks(form, { timeLabel: tr('出库时间'), itemLabel: tr('出库明细') }),
  ...chargeNumbers,
  ...goodsNumbers(form.items),
]

/** Parts for a repair carry no tax. */
export const buildRepairPayload = (form: RepairForm) => ({
  id: form.id,
  accountId: form.accountId,
  maintenanceUserId: form.maintenanceUserId,
  orderId: form.orderId,
  customerId: form.customerId,
  carId: form.carId,
  outTime: toBillTime(form),
  source: form.source,
  carNumber: form.carNumber,
  discountPercent: parseDecimal(form.discountPercent),
  otherPrice: parseDecimal(form.otherPrice),
  fileUrl: form.fileUrl,
  remark: form.remark,
  items: form.items.map((row) => ({ ...toGoodsItem(row), taxPercent: 0 })),
})
