import type { Check } from '@/domain/checks'
import { tr } from '@/locales'
import type { Control } from './controls'
import { equipmentSections } from './equipment'
import { technicalSections } from './technical'

/** In the order in which they are saved. */
const photoPositions = [
  'front',
  'tail',
  'left',
  'right',
  'left_front',
  'right_front',
  'left_tail',
  'right_tail',
] as const

type PhotoPosition = (typeof photoPositions)[number]
export type CarPhotos = Partial<Record<PhotoPosition, string>>

/** What the user has entered, by field. A control that was never touched has no entry. */
export type Entries = Record<string, string | number | undefined>

export interface UsedCarParameters {
  carId?: string
  carPhoto: string[]
  [field: string]: unknown
}

export const usedCarSections = () => [...technicalSections(), ...equipmentSections()]

/** In the order of the grid; `tip` is the number of the sample picture, which two of the slots share. */
export const photoSlots = (): { position: PhotoPosition; tip: string; caption: string }[] => [
  { position: 'front', tip: '2', caption: tr('车辆正面') },
  { position: 'tail', tip: '5', caption: tr('车辆尾部') },
  { position: 'left', tip: '1', caption: tr('车辆左侧') },
  { position: 'right', tip: '6', caption: tr('车辆右侧') },
  { position: 'right_front', tip: '3', caption: tr('车辆右前') },
  { position: 'right_tail', tip: '7', caption: tr('车辆右后') },
  { position: 'left_front', tip: '4', caption: tr('车辆左前') },
  { position: 'left_tail', tip: '6', caption: tr('车辆左后') },
]

export const usedCarChecks: Check<CarPhotos>[] = [
  {
    fails: (photos) => !photoPositions.every((position) => photos[position]),
    text: () => tr('车辆图片上传不完整'),
    anchor: 'carPhoto',
  },
]

function savedFields(control: Control, entry: string | number): Entries {
  const { field } = control
  if (control.kind === 'choice') {
    return { [field]: entry, [`${field}Label`]: control.options.find(({ value }) => value === entry)?.label }
  }
  const leadingNumber = control.kind !== 'yesNo' && control.isConverted ? parseFloat(String(entry)) : NaN
  return { [field]: Number.isFinite(leadingNumber) ? leadingNumber : entry }
}

export function toUsedCarParameters(carId: string | undefined, photos: CarPhotos, entries: Entries) {
  const record: UsedCarParameters = { carPhoto: photoPositions.map((position) => photos[position] ?? '') }
  if (carId !== undefined) record.carId = carId
  for (const control of usedCarSections().flatMap(({ controls }) => controls)) {
    const entry = entries[control.field]
    if (entry !== undefined) Object.assign(record, savedFields(control, entry))
  }
  return record
}

/** How far below the top of the content a section counts as the one being read. */
const PROBE_OFFSET = 50

/** The section at that scroll offset; none between two sections or past the last. */
export function sectionAt(scrollTop: number, spans: readonly { top: number; bottom: number }[]) {
  const probe = scrollTop + PROBE_OFFSET
  const index = spans.findIndex(({ top, bottom }) => top <= probe && probe < bottom)
  if (index >= 0) return index
  return probe < (spans[0]?.top ?? 0) ? 0 : undefined
}
