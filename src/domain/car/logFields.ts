import { CarStatusEnum } from '@/domain/enums/carStatus'
import { toText } from '@/domain/values'
import { tr } from '@/locales'
import { INSURED } from './filters'
import type { Car } from './record'
import { Tyre, tyreChoices } from './tyres'

/** A car as a log entry remembers it. */
export type CarSnapshot = Record<string, unknown>

interface LogField {
  field: keyof Car
  label: () => string
  show?: (value: unknown) => string
  color?: (value: unknown) => string
}

const logFields: LogField[] = [
  {
    field: 'isInsurance',
    label: () => tr('车辆保险'),
    show: (value) => (value === INSURED ? tr('已购买') : tr('未购买')),
  },
  {
    field: 'carTyre',
    label: () => tr('轮胎'),
    show: (tyre) =>
      tyreChoices().find(({ value }) => value === (tyre === null ? Tyre.none : tyre))?.label ?? '',
  },
  { field: 'companyName', label: () => tr('归属公司') },
  { field: 'engineNumber', label: () => tr('引擎号') },
  { field: 'etcNumber', label: () => tr('ETC卡') },
  { field: 'carModelGroup', label: () => tr('车型组') },
  { field: 'carName', label: () => tr('车型名称') },
  { field: 'carBrand', label: () => tr('车品牌') },
  { field: 'carType', label: () => tr('车型号') },
  { field: 'carNumber', label: () => tr('车牌号') },
  { field: 'inspectionDay', label: () => tr('车检日') },
  { field: 'carAddress', label: () => tr('当前位置') },
  { field: 'carNextAddress', label: () => tr('最终位置') },
  {
    field: 'status',
    label: () => tr('车辆状态'),
    show: (value) => CarStatusEnum.getLabel(value) ?? '',
    color: CarStatusEnum.getColor,
  },
]

export const getCarLogDisplayFields = () => logFields.map(({ field }) => field)

/**
 * One line for each field that changed. A missing value, null and the empty text all differ here, although
 * `hasCarLogDisplayChange`, which decides whether the entry is listed at all, takes them for the same.
 */
export const changeLines = (before: CarSnapshot, after: CarSnapshot) =>
  logFields
    .filter(({ field }) => before[field] !== after[field])
    .map(({ field, label, show = toText, color }) => {
      const side = (value: unknown) => ({ text: show(value), color: color?.(value) })
      return { field, label: label(), from: side(before[field]), to: side(after[field]) }
    })
