import { isBlank, parseJson, toArray, type Id, type RouteQuery } from '@/domain/values'
import { tr } from '@/locales'
import { CarStatus } from './status'

export const INSURED = 1

export const insuranceChoices = () => [
  { value: 0, label: tr('未购买') },
  { value: INSURED, label: tr('已购买') },
]

export interface InsuranceFilter {
  isInsurance: number | null
  insuranceCompanyId: Id | null
}

export const blankInsuranceFilter = (): InsuranceFilter => ({ isInsurance: null, insuranceCompanyId: null })

/** A car that has an insurer is insured, in a filter as in a record. */
export const insuredBy = (insuranceCompanyId: Id) => ({ insuranceCompanyId, isInsurance: INSURED })

export interface FleetScope {
  garageIds: Id[]
  carModelGroups: string[]
}

export const wholeFleet = (): FleetScope => ({ garageIds: [], carModelGroups: [] })

export const blankMonthFilter = () => ({
  outageTimeStart: '',
  outageTimeEnd: '',
  createTimeStart: '',
  createTimeEnd: '',
})

export type DashboardFilter = FleetScope & InsuranceFilter & ReturnType<typeof blankMonthFilter>

/** The first and last month that the dashboard's filters offer. */
export const monthLimits = (now: Date) => ({ min: '2024-01', max: `${Math.max(2026, now.getFullYear())}-12` })

export interface StatusListFilter extends FleetScope, InsuranceFilter {
  carTyre: number | null
}

const asJson = (list: unknown[]) => (list.length > 0 ? JSON.stringify(list) : undefined)

/** What the dashboard hands on to the list of one status; its months stay behind. */
export const statusListQuery = (status: number, filter: FleetScope & InsuranceFilter) => ({
  status,
  garage: asJson(filter.garageIds),
  group: asJson(filter.carModelGroups),
  isInsurance: filter.isInsurance ?? undefined,
  insuranceCompanyId: filter.insuranceCompanyId ?? undefined,
})

const readNumber = (text?: string) => (isBlank(text) || !Number.isFinite(Number(text)) ? null : Number(text))

const readList = (text = '') =>
  toArray(parseJson(text)).filter((entry) => typeof entry === 'number' || typeof entry === 'string')

/** Reads what `statusListQuery` wrote. A value that cannot be read is no filter. */
export function readStatusListQuery(query: RouteQuery): { status: number; filter: StatusListFilter } {
  return {
    status: Math.trunc(readNumber(query.status) ?? CarStatus.all),
    filter: {
      carTyre: null,
      garageIds: readList(query.garage),
      carModelGroups: readList(query.group).map(String),
      isInsurance: readNumber(query.isInsurance),
      insuranceCompanyId: readNumber(query.insuranceCompanyId),
    },
  }
}
