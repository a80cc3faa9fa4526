import { Enums } from '@/domain/enums'
import { bilingual } from '@/domain/enums/bilingual'
import { toNumber, toText } from '@/domain/values'
import { labelled, tr } from '@/locales'
import type { EquipmentItem, PayDetail, Payment, ProjectItem } from './types'

export const getYesNoLabel = (answer: unknown): string => (toNumber(answer) ? tr('是') : tr('否'))

/** The question is optional, so a record may have no colour. */
export function getOilGunLabel(color: unknown): string {
  if (Number(color) === 1) return tr('红色 RED')
  return Number(color) === 2 ? tr('黄色 YELLOW') : '-'
}

/** An add-on with its unit price; a free one is only named. */
export function getEquipmentLine({ equipmentName, money, valuationType }: EquipmentItem): string {
  if (!toNumber(money)) return toText(equipmentName)
  return labelled(toText(equipmentName), `${money}JPY/${Number(valuationType) === 1 ? tr('次') : tr('天')}`)
}

export const getEquipmentCount = ({ money, num }: EquipmentItem): string =>
  toNumber(money) && toNumber(num) > 1 ? `${num}${tr('个')}` : ''

export const getGlassLabel = (condition: unknown): string =>
  bilingual(toText(Enums.WholeCarGlass.getLabel(condition)))

export const getFeeLine = ({ projectType, projectContent }: ProjectItem): string =>
  labelled(bilingual(Enums.addProjectItems.getLabel(projectType)), toText(projectContent))

export const getPayTypeLabel = (payType: unknown): string =>
  bilingual(Enums.PayTypeItemEnum.getLabel(payType))

export const knownPayments = ({ payDetails }: Payment): PayDetail[] =>
  payDetails.filter(({ payType }) => Enums.PayTypeItemEnum.getLabel(payType))

export const getPayLine = ({ payType, amount, currency }: PayDetail): string =>
  labelled(getPayTypeLabel(payType), toText(amount) + toText(currency))
