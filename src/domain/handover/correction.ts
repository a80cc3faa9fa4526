import { exact, toText, type Amount } from '@/domain/values'
import { tr } from '@/locales'
import { computeTotalMoney } from './equipment'
import { getPayAmountNumber, getSettlementDiffMoney, isAsFiled, sumPayDetails } from './payment'
import { lessDiscount } from './pricing'
import type { EquipmentItem, PickUpForm } from './types'

/**
 * What is left to collect or refund after a corrected total; empty when the rows add up or stand as filed. A lone pay
 * type is sent with the whole total: its gap is how far that has moved from what was collected.
 */
export function getSettlementGapText(form: PickUpForm, filed?: PickUpForm | null): string {
  const { payDetails, totalMoney } = form
  if (payDetails.length === 0 || isAsFiled(form, filed)) return ''
  const isLone = filed && payDetails.length === 1
  const gap = isLone ? exact(totalMoney - sumPayDetails(filed.payDetails)) : getSettlementDiffMoney(form)
  if (gap === 0) return ''
  return gap > 0
    ? `${tr('当前待补收 ')}${gap}${tr(' JPY，请先处理收款后再保存')}`
    : `${tr('当前待退款 ')}${-gap}${tr(' JPY，请先处理退款或调整收款后再保存')}`
}

function buildSettlementOperationRemark(collected: number, paid: number) {
  if (paid === collected) return ''
  const change = `${collected} -> ${paid}`
  const difference = exact(paid - collected)
  return difference > 0
    ? `${tr('补差价：已收 ')}${change}${tr('，本次补收 ')}${difference} JPY`
    : `${tr('差价调整：已收 ')}${change}${tr('，本次待退款 ')}${-difference} JPY`
}

/** `syncRemark` is empty until the billing end has been moved to the order's return time. */
export const buildOperationRemark = (syncRemark: string, collected: number, paid: number) =>
  [syncRemark, buildSettlementOperationRemark(collected, paid)].filter(Boolean).join('；') || null

export const hasLatestReturnTimeChanged = (form: PickUpForm, endTime?: string | null): boolean =>
  !!form.id && !!endTime && !!form.returnTime && form.returnTime !== endTime

function describeDifference(difference: number) {
  if (difference === 0) return tr('金额无差额')
  return `${difference > 0 ? tr('同步后待补收 ') : tr('同步后待退款 ')}${Math.abs(difference)} JPY`
}

/** A full-width colon or semicolon carries its own space; the English and Korean ones need a blank. */
const joinPieces = (...clauses: unknown[][]) =>
  clauses
    .flat()
    .map((piece) => toText(piece).replace(/[:;]$/, '$& '))
    .join('')

/**
 * What moving the billing end to `endTime` would do: the question to ask, the remark to keep and the fields that change.
 * A discount on more than is left to pay goes.
 */
export function getSyncLatestReturnTimeSummary(
  form: PickUpForm,
  equipmentList: EquipmentItem[],
  endTime: string,
) {
  const { returnTime, totalMoney } = form
  const changes = { returnTime: endTime, discountMoney: 0 as Amount }
  const sum = computeTotalMoney({ ...form, ...changes }, equipmentList).totalMoney
  if (getPayAmountNumber(form.discountMoney) <= sum) changes.discountMoney = form.discountMoney
  const newTotal = lessDiscount(sum, changes.discountMoney)
  const question = joinPieces(
    [tr('当前计费还车时间：'), returnTime, tr('；同步后：'), endTime],
    [tr('；当前应收：'), totalMoney, tr(' JPY；同步后应收：'), newTotal, tr(' JPY；')],
    [describeDifference(exact(newTotal - totalMoney))],
    [tr('。系统不会自动修改已收金额和收款方式，请确认是否继续同步。')],
  )
  const remark = joinPieces(
    [tr('同步最新订单还车时间并重算：'), `${returnTime} -> ${endTime}`],
    [tr('；应收 '), `${totalMoney} -> ${newTotal}`],
  )
  return { question, remark, changes }
}
