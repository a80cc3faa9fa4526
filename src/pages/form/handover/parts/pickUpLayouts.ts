import { appendMogrParam } from '@/domain/files/objectStore'
import { getGlassLabel, getOilGunLabel, getYesNoLabel } from '@/domain/handover/recordTexts'
import type { PickUpForm } from '@/domain/handover/types'
import { tr } from '@/locales'

interface AnswerRow {
  label: () => string
  text: (record: PickUpForm) => string | null
}

interface PhotoRow {
  label: () => string
  photos: (record: PickUpForm) => string[] | undefined
  columns?: number
  /** In place of "not uploaded". */
  emptyText?: string
  /** Without photos there is no row. */
  isOptional?: boolean
  plainSource?: (url: string) => string
}

export type RecordRow = AnswerRow | PhotoRow

/** Which rows of a pick-up record a screen shows, and how. */
export interface PickUpLayout {
  procedures: RecordRow[]
  payProof?: PhotoRow
  hasSignPreview: boolean
}

const answer = (label: AnswerRow['label'], text: AnswerRow['text']): AnswerRow => ({ label, text })
const grid = (label: PhotoRow['label'], photos: PhotoRow['photos']): PhotoRow => ({ label, photos })

// prettier-ignore
const row = {
  invoice: grid(() => tr('发票'), (record) => record.invoicePhoto),
  documents: grid(() => tr('证件上传 Documents'), (record) => record.documents),
  vehicle: answer(() => tr('车辆现况 Vehicle status'), (record) => record.vehicle),
  photo: grid(() => tr('车辆照片 Photo'), (record) => record.photo),
  damage: grid(() => tr('车伤照片 (車が損傷した場所の写真)'), (record) => record.vehicleHarmPhoto),
  tyres: grid(() => tr('底盘轮胎照片'), (record) => record.tireChassis),
  glass: answer(() => tr('全车玻璃情况'), (record) => getGlassLabel(record.wholeCarGlass)),
  glassPhoto: grid(() => tr('玻璃照片'), (record) => record.glassPhoto),
  etcNumber: answer(() => tr('ETC卡号 ETC number'), (record) => record.etcNumber),
  etcPhoto: grid(() => tr('ETC卡照片 card photo'), (record) => record.etcCardPhoto),
  fullTank: answer(() => tr('是否满油 Full of oil'), (record) => getYesNoLabel(record.isFullOil)),
  gauge: { ...grid(() => tr('油表照片'), (record) => record.oilPhoto), isOptional: true },
  nozzle: answer(() => tr('油枪颜色 The color of the refueling'), (record) => getOilGunLabel(record.oilGunColor)),
  payProof: { ...grid(() => tr('收款凭证'), (record) => record.payPhoto), emptyText: '-' },
}

export const detailLayout: PickUpLayout = {
  procedures: [
    row.invoice,
    row.documents,
    row.vehicle,
    row.photo,
    row.damage,
    { ...row.tyres, emptyText: '' },
    row.etcNumber,
    row.etcPhoto,
    row.fullTank,
    row.nozzle,
    row.gauge,
    row.glass,
    row.glassPhoto,
  ],
  payProof: row.payProof,
  hasSignPreview: true,
}

export const pdfPageLayout: PickUpLayout = {
  procedures: [
    row.documents,
    row.vehicle,
    row.photo,
    row.damage,
    row.etcNumber,
    row.etcPhoto,
    row.fullTank,
    { ...row.gauge, plainSource: (url: string) => url },
    row.nozzle,
  ],
  payProof: {
    ...row.payProof,
    plainSource: (url) => appendMogrParam(url, 'imageMogr2/thumbnail/372x590!/format/avif'),
  },
  hasSignPreview: false,
}

/** The sheet that a driver opens from a new return. */
export const recordSheetLayout: PickUpLayout = {
  procedures: [
    { ...row.documents, emptyText: '' },
    row.vehicle,
    row.photo,
    row.damage,
    row.glass,
    row.glassPhoto,
    row.tyres,
    row.etcNumber,
    { ...row.etcPhoto, columns: 1 },
    row.fullTank,
    { ...row.gauge, columns: 1 },
    row.nozzle,
  ],
  hasSignPreview: true,
}

const small = (photoRow: PhotoRow): PhotoRow => ({ ...photoRow, columns: 3 })

/** The folded panel above a return that is being edited. */
export const foldedPanelLayout: PickUpLayout = {
  procedures: [
    small(row.documents),
    row.vehicle,
    small(row.photo),
    small(row.damage),
    row.tyres,
    row.glass,
    row.glassPhoto,
    row.etcNumber,
    small(row.etcPhoto),
    row.fullTank,
    small(row.gauge),
    row.nozzle,
  ],
  hasSignPreview: true,
}
