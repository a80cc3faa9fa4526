import { isBlank, joinPerKey, sumOf, toNumber, toText } from '@/domain/values'
import { getDurationDiffs, lessDiscount, priceLine, quantityOf } from './pricing'
import type { EquipmentItem, PickUpForm } from './types'

/** Items that a driver adds by hand are numbered from here upwards. */
const FIRST_CUSTOM_PROJECT_TYPE = 10_000

/** The rows on offer and the lines chosen from them. */
export interface EquipmentChoice {
  equipmentList: EquipmentItem[]
  lines: EquipmentItem[]
}

/** What identifies a row or a line, as text; empty when it has neither project type nor id. */
export const getProjectTypeKey = (item: EquipmentItem): string =>
  toText(isBlank(item.projectType) ? item.id : item.projectType)

export const findByKey = (items: EquipmentItem[], item: EquipmentItem) => {
  const key = getProjectTypeKey(item)
  return key ? items.find((other) => getProjectTypeKey(other) === key) : undefined
}

function withoutSameEquipment(items: EquipmentItem[], item: EquipmentItem) {
  const nameOf = ({ equipmentName }: EquipmentItem) => toText(equipmentName).trim()
  const isSameEquipment = (other: EquipmentItem) =>
    getProjectTypeKey(other) === getProjectTypeKey(item) || (!!nameOf(item) && nameOf(other) === nameOf(item))
  return items.filter((other) => !isSameEquipment(other))
}

function withProjectType(item: EquipmentItem): EquipmentItem {
  const key = getProjectTypeKey(item)
  return key ? { ...item, projectType: Number.isFinite(Number(key)) ? Number(key) : key } : item
}

/** One line an add-on, with the quantity of all its lines. */
export const normalizePickUpDetails = (lines: readonly EquipmentItem[]): EquipmentItem[] =>
  joinPerKey(lines.filter(Boolean).map(withProjectType), getProjectTypeKey, (earlier, later) => ({
    ...later,
    num: sumOf([earlier, later], quantityOf),
  }))

/** The rows to offer: the equipment list with the lines' quantities, then the driver's own items. */
export function offerEquipment(catalogue: EquipmentItem[], lines: EquipmentItem[]): EquipmentItem[] {
  const rows = catalogue.filter(Boolean)
  const isFirstOfItsKey = (row: EquipmentItem) => (findByKey(rows, row) ?? row) === row
  const listed = rows.filter(isFirstOfItsKey).map((row) => {
    const startingQuantity = toNumber(row.upperNum) > 1 ? 1 : row.num
    return { ...withProjectType(row), num: findByKey(lines, row)?.num ?? startingQuantity }
  })
  const custom = normalizePickUpDetails(lines)
    .filter((line) => toNumber(line.projectType) >= FIRST_CUSTOM_PROJECT_TYPE && !findByKey(listed, line))
    .map((line) => ({ ...line, id: line.projectType }))
  return [...listed, ...custom]
}

export function toggleEquipment(lines: EquipmentItem[], row: EquipmentItem): EquipmentItem[] {
  if (!getProjectTypeKey(row)) return lines
  const others = withoutSameEquipment(lines, row)
  return findByKey(lines, row) ? others : [...others, withProjectType(row)]
}

/** A typed quantity, held between 1 and the row's limit. Text that is no number is none, and counts as 1. */
export function checkUpperNum(row: EquipmentItem, typed: string): number | '' {
  const quantity = Number(typed)
  if (typed === '' || Number.isNaN(quantity)) return ''
  return Math.max(Math.min(quantity, toNumber(row.upperNum)), 1)
}

function getNextCustomProjectType(items: EquipmentItem[]) {
  const taken = items.flatMap(({ id, projectType }) => [toNumber(id), toNumber(projectType)])
  return Math.max(FIRST_CUSTOM_PROJECT_TYPE - 1, ...taken) + 1
}

/** Adds and chooses an item of the driver's own; it takes the place of any with the same name. */
export function addCustomEquipment(
  { equipmentList, lines }: EquipmentChoice,
  typed: Pick<EquipmentItem, 'equipmentName' | 'money'>,
): EquipmentChoice {
  const id = getNextCustomProjectType([...equipmentList, ...lines])
  const item = { ...typed, id, projectType: id, equipmentType: 0, upperNum: 1, valuationType: 1 }
  return {
    equipmentList: [...withoutSameEquipment(equipmentList, item), item],
    lines: [...withoutSameEquipment(lines, item), item],
  }
}

type Priced = Pick<PickUpForm, 'pickUpDetails' | 'pickUpTime' | 'returnTime' | 'discountMoney'>

/** What the chosen lines come to, before the discount. */
export const sumEquipment = ({ pickUpDetails }: Pick<PickUpForm, 'pickUpDetails'>): number =>
  sumOf(pickUpDetails, (line) => line.totalMoney)

/**
 * Prices the chosen lines from their rows and takes the discount off, so that lines and total always agree.
 * A line that is no longer offered is dropped; when nothing at all is offered it stays, free of charge.
 */
export function computeTotalMoney(form: Priced, equipmentList: EquipmentItem[]) {
  const durations = getDurationDiffs(form.pickUpTime, form.returnTime)
  const offersNothing = !equipmentList.some(getProjectTypeKey)
  const pickUpDetails = normalizePickUpDetails(form.pickUpDetails).flatMap((line): EquipmentItem[] => {
    const row = findByKey(equipmentList, line)
    if (row) return [{ ...row, ...priceLine(row, durations) }]
    return offersNothing ? [{ ...line, ...priceLine(line, durations), totalMoney: 0 }] : []
  })
  return { pickUpDetails, totalMoney: lessDiscount(sumEquipment({ pickUpDetails }), form.discountMoney) }
}
