/*
 * Names a date's local weekday in the language current at the call.
 */
import { tr } from '@/locales'

/**
 * The list starts with Sunday because getDay gives 0 for it; an invalid date yields an empty
 * string.
 */
export const weekdayName = (date: Date) =>
  [tr('周日'), tr('周一'), tr('周二'), tr('周三'), tr('周四'), tr('周五'), tr('周六')][date.getDay()] ?? ''
