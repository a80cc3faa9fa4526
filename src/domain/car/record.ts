import type { CarTreeRow } from '@/domain/lookups'
import type { Id } from '@/domain/values'

/** A vehicle of the fleet. The server takes it back whole, with the fields that are not named here. */
export interface Car {
  id: Id
  carNumber?: string | null
  carModelGroup?: string | null
  carName?: string | null
  carBrand?: string | null
  /** The model designation. */
  carType?: string | null
  /** The company that owns the car. */
  companyName?: string | null
  status?: number | null
  /** Only 1 is insured. */
  isInsurance?: number | null
  insuranceCompanyId?: Id | null
  insuranceCompanyName?: string | null
  /** The chassis number. */
  engineNumber?: string | null
  engineUpdateTime?: string | null
  carTyre?: number | null
  carTyreUpdateTime?: string | null
  etcNumber?: string | null
  /** "YYYY-MM-DD 00:00:00" */
  inspectionDay?: string | null
  carAddress?: string | null
  carNextAddress?: string | null
  carGarageId?: Id | null
  updateTime?: string | null
  /** Since when the car has held its status. */
  retentionTime?: string | null
  /** The hours it has been rented in all. */
  rentDuration?: number | null
  /** These two go with an update, and the server keeps them with its log entry. */
  remark?: string | null
  photo?: string[] | null
}

export interface CarListQuery {
  status?: number | null
  carId?: Id | null
  carTyre?: number | null
  isInsurance?: number | null
  insuranceCompanyId?: Id | null
  garageIds?: Id[]
  carModelGroups?: string[]
  /** The four are months, "YYYY-MM". */
  createTimeStart?: string | null
  createTimeEnd?: string | null
  outageTimeStart?: string | null
  outageTimeEnd?: string | null
  pageNum?: number
  pageSize?: number
}

/** Year, month (1 to 12), day, hour, minute and second; or a date-time text. */
export type LogTime = number[] | string | null

export interface CarLogEntry {
  id: Id
  operName?: string | null
  operTime?: LogTime
  createTime?: LogTime
  /** The car after the change, as JSON. */
  operParam?: string | null
  /** The car before it. */
  oldParam?: string | null
  remark?: string | null
  photo: string[]
}

export interface InsuranceCompanyRow {
  id: Id
  companyName: string
  label: string
  value: Id
}

export interface CarTreeNode extends CarTreeRow {
  children?: CarTreeNode[] | null
}
