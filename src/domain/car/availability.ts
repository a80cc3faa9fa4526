import type { QuickOption } from '@/domain/quickRanges'
import { toNumber } from '@/domain/values'
import { tr } from '@/locales'
import type { FleetScope } from './filters'

type Figure = number | null

/** One day of the fleet, as the server works it out. */
export interface CarAvailabilityRow {
  date: string
  getCarNum?: Figure
  returnCarNum?: Figure
  returnMissCarNum?: Figure
  /** The cars standing at 23:59; below 0 when some are missing. */
  freeNum?: Figure
  /** The cars that are certainly available; below 0 likewise. */
  rentNum?: Figure
  getMissCarNum?: Figure
  isContinuousNum?: Figure
  outNum?: Figure
  callInNum?: Figure
  updateNum?: Figure
  scheduledUnavailableNum?: Figure
}

export interface AvailabilityFilter extends FleetScope {
  getStartTime: string
  getEndTime: string
}

/** These look ahead, so a week and a month run to their end. */
export const availabilityQuickOptions = (): QuickOption[] => [
  { label: tr('全部'), value: 'all' },
  { label: tr('今天'), value: 'today' },
  { label: tr('明天'), value: 'tomorrow' },
  { label: tr('本周'), value: 'wholeWeek' },
  { label: tr('下周'), value: 'nextWeek' },
  { label: tr('本月'), value: 'wholeMonth' },
]

/** Unlike the car list, this endpoint takes its lists as comma-separated text. */
export const availabilityQuery = (filter: AvailabilityFilter) => ({
  ...filter,
  garageIds: filter.garageIds.join(','),
  carModelGroups: filter.carModelGroups.join(','),
})

export type AvailabilityQuery = Partial<ReturnType<typeof availabilityQuery>>

export const dateLine = ({ getStartTime, getEndTime }: AvailabilityFilter) =>
  [getStartTime, getEndTime].filter(Boolean).join(tr(' 至 ')) || tr('全部日期')

/** A day's four figures, each with the number of cars that it lacks. */
export function dayFigures(day: CarAvailabilityRow) {
  const figure = (label: string, count?: Figure, missing?: Figure) => ({
    label,
    count: toNumber(count),
    missing: toNumber(missing),
  })
  const balance = (label: string, count?: Figure) => figure(label, count, Math.max(0, -toNumber(count)))
  return [
    figure(tr('取车数量'), day.getCarNum),
    figure(tr('还车数量'), day.returnCarNum, day.returnMissCarNum),
    balance(tr('当日23:59停车'), day.freeNum),
    balance(tr('绝对可用'), day.rentNum),
  ]
}

export const dayTags = (day: CarAvailabilityRow) =>
  (
    [
      { label: tr('当日缺车'), count: day.getMissCarNum, tone: 'danger' },
      { label: tr('当日连续'), count: day.isContinuousNum, tone: 'primary' },
      { label: tr('当日挪出'), count: day.outNum, tone: 'warning' },
      { label: tr('当日挪入'), count: day.callInNum, tone: 'success' },
      { label: tr('升级匹配'), count: day.updateNum, tone: 'primary' },
      { label: tr('维修预约'), count: day.scheduledUnavailableNum, tone: 'neutral' },
    ] as const
  ).filter(({ count }) => toNumber(count) !== 0)
