import { isBlank, isRecord, joinPerKey, splitAddresses, sumOf, toArray, toText } from '@/domain/values'

const listFields = `
  invoicePhoto photo documents driverPhoto vehiclePhoto vehicleHarmPhoto vehicleInjuryPhoto
  inspectionCertPhoto jianJiShuPhoto glassPhoto tireChassis oilPhoto etcCardPhoto carPhoto
  carInteriorPhoto changeCarPhoto changeOilPhoto changeEtcCardPhoto payPhoto
  payVoucherDetails pickUpDetails returnDetails repairDetails feeInvoice fixBeforePhoto fixAfterPhoto
  commissionPhoto commissionType expensePhoto expenseDetails finePhoto clearPhoto parkingPhoto
  ticketPhoto otherPhoto refundPhoto`
  .trim()
  .split(/\s+/)

/** The server may send these codes as text, and forms compare them. */
const codeFields = ['changeType', 'isAddProject', 'isFullOil']

const toCode = (value: unknown) => (isBlank(value) ? value : Number(value))

function toList(value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  if (typeof value !== 'string') return value == null ? [] : [value]
  return splitAddresses(value)
}

/** For a photo field that is not among those above, and so arrives as the server sent it. */
export const toPhotoList = (value: unknown) => toList(value) as string[]

const toSingleValue = (value: unknown): unknown => (Array.isArray(value) ? value[0] || '' : (value ?? ''))

type PayEntry = Record<string, unknown>

const toPayEntries = (value: unknown): PayEntry[] =>
  toList(value)
    .filter(isRecord)
    .map((entry) => ({ ...entry, payType: toCode(entry.payType) }))

/** One entry a pay type, with all that was taken by it. */
const joinPayEntries = (entries: PayEntry[]) =>
  joinPerKey(
    entries,
    ({ payType }) => toText(payType),
    (earlier, later) =>
      isBlank(earlier.amount) ? later : { ...later, amount: sumOf([earlier, later], ({ amount }) => amount) },
  )

/**
 * The server sends photo and detail fields as lists, as comma-separated text or not at all, and spells
 * the filler's name in three ways. Gives a copy in the one shape that the pages rely on. A row of a
 * list keeps its payments apart: a settlement names a record once for each.
 */
export function formRecordNormaliser(value: unknown, isRow = false): unknown {
  if (!isRecord(value)) return value
  const record = { ...value }
  const name = record.nickName || record.nickname || record.operUserName
  if (name) {
    record.nickName ||= name
    record.nickname ||= name
  }
  for (const field of listFields) record[field] = toList(record[field])
  for (const field of codeFields) if (field in record) record[field] = toCode(record[field])
  const payments = toPayEntries(record.payDetails)
  record.payDetails = isRow ? payments : joinPayEntries(payments)
  record.sign = toSingleValue(record.sign)
  // A return can be filed with several photos of the key.
  if (toArray(record.carKey).length < 2) record.carKey = toSingleValue(record.carKey)
  return record
}
