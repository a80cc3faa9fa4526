import { totalOf } from '@/domain/form/total'
import { isBlank, sumOf, toNumber, toText } from '@/domain/values'
import { tr } from '@/locales'
import { buildSubmitPayDetails } from './payment'
import type { ChangeForm } from './types'

export const CHANGE_TYPE_CUSTOM = 99

/** The record with the form's own question, which a stored record answers through its card fields. */
export interface ChangeEntry extends ChangeForm {
  isChangeEtc?: number | null
}

export const getChangeTypes = () => [
  { value: 0, label: tr('事故换车') },
  { value: 1, label: tr('故障换车') },
  { value: 2, label: tr('客投换车') },
  { value: CHANGE_TYPE_CUSTOM, label: tr('自定义') },
]

export function getChangeTypeLabel(type?: number | string | null, customName?: string | null): string {
  if (Number(type) === CHANGE_TYPE_CUSTOM) return customName?.trim() || tr('自定义换车')
  const known = getChangeTypes().find(({ value }) => !isBlank(type) && value === Number(type))
  return known?.label ?? tr('未选择')
}

export const blankChange = (): ChangeEntry => ({
  id: null,
  orderId: null,
  changeType: null,
  changeTypeName: null,
  changeTime: null,
  carId: null,
  carNumber: null,
  carPhoto: [],
  oilPhoto: [],
  carKey: null,
  changeCarId: null,
  changeCarNumber: null,
  changeCarPhoto: [],
  changeOilPhoto: [],
  tireChassis: [],
  isChangeEtc: null,
  etcNumber: null,
  etcMoney: null,
  etcCardPhoto: [],
  changeEtcNumber: null,
  changeEtcCardPhoto: [],
  oilGunColor: null,
  isAddProject: null,
  projectContent: null,
  addProjectMoney: null,
  payDetails: [],
  payPhoto: [],
  totalMoney: 0,
  contract: null,
  sign: null,
  remark: null,
})

const withoutCards = (number: '' | null, etcMoney: 0 | null): Partial<ChangeForm> => ({
  etcNumber: number,
  etcMoney,
  etcCardPhoto: [],
  changeEtcNumber: number,
  changeEtcCardPhoto: [],
})

/** The fields that follow from an answer to the ETC question. A swap asks for the amount anew, where 0 is an answer. */
export const setEtcChange = (isChangeEtc: number | null): Partial<ChangeEntry> => ({
  isChangeEtc,
  ...(isChangeEtc === 0 && withoutCards(null, null)),
})

const hasEtcData = (form: ChangeForm) =>
  !!(form.etcNumber || form.changeEtcNumber) ||
  form.etcCardPhoto.length + form.changeEtcCardPhoto.length > 0 ||
  toNumber(form.etcMoney) > 0

/** Makes a stored record or a draft fit to be edited. */
export function reopenChange(record: ChangeEntry): ChangeEntry {
  const { isChangeEtc } = record
  if (isChangeEtc === 0 || isChangeEtc === 1) return { ...record, ...setEtcChange(isChangeEtc) }
  return hasEtcData(record) ? { ...record, isChangeEtc: 1 } : { ...record, isChangeEtc: null, etcMoney: null }
}

export const packChangeDraft = ({ isChangeEtc, ...params }: ChangeEntry) => ({ params, isChangeEtc })

/** An older draft has no `params`: it is the record itself. */
export const unpackChangeDraft = ({ params, ...draft }: ChangeEntry & { params?: ChangeForm }) =>
  reopenChange({ ...draft, ...params })

export const getChangeTotal = totalOf<ChangeForm>(
  'totalMoney',
  ({ etcMoney, isAddProject, addProjectMoney }) =>
    sumOf([etcMoney, isAddProject ? addProjectMoney : 0], toNumber),
)

/** Typed amounts go out as the text that was typed. */
export const buildChangeBody = (
  { isChangeEtc, ...record }: ChangeEntry,
  filed?: ChangeForm | null,
): ChangeForm => ({
  ...record,
  changeTypeName: record.changeType === CHANGE_TYPE_CUSTOM ? toText(record.changeTypeName).trim() : null,
  ...(record.isAddProject === 0 && { projectContent: null, addProjectMoney: 0 }),
  ...(isChangeEtc === 0 && withoutCards(record.id ? '' : null, 0)),
  payDetails: buildSubmitPayDetails(record, filed),
})
