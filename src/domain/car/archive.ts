import { formTypeItem, type FormTypeItem } from '@/domain/form/formTypeItems'
import { FORM_KINDS, type ListedKind } from '@/domain/form/kinds'
import { toText, type Id } from '@/domain/values'
import { tr } from '@/locales'

const item = (kind: ListedKind) => formTypeItem(FORM_KINDS[kind].type)
const expenseName = () => tr('日常报销')

/** Receipts and accident repairs have no entry: their rows are listed, without a title or a page. */
export const archiveItems: readonly FormTypeItem[] = [
  formTypeItem(0),
  item('getCar'),
  item('returnCar'),
  item('inspection'),
  item('accident'),
  item('parking'),
  item('fine'),
  item('commission'),
  item('maintenance'),
  item('change'),
  { ...item('expense'), label: expenseName, title: expenseName },
  item('reimbursement'),
  item('refund'),
]

/** How the archive's filter names several chosen rows: "A,B等3项". Empty when it can name none. */
export function getLabel<Row>(
  chosen: readonly Id[],
  rows: readonly Row[],
  labelKey: keyof Row,
  valueKey: keyof Row,
) {
  if (chosen.length > 0 && rows.length === 0) return `${chosen.length}项`
  const keys = chosen.map(toText)
  const labels = rows.filter((row) => keys.includes(toText(row[valueKey]))).map((row) => row[labelKey])
  return labels.slice(0, 2).join(',') + (labels.length > 2 ? `等${labels.length}项` : '')
}
