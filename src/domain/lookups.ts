import type { Id } from './values'

export interface CarTreeRow {
  id: Id
  carNumber: string
  /** The owning company comes under one of these three names. */
  companyName?: string
  belongCompanyName?: string
  carCompanyName?: string
}

export interface StoreTreeRow {
  id: Id
  storeName: string
}

export interface GarageRow {
  id: Id
  garageName: string
  garageAddress?: string
  /** "1" while orders are dispatched to this garage, else "0". */
  grabbingStatus?: string | null
  grabbingDays?: number | string | null
}

export interface CarModelRow {
  modelName: string
}

export interface CarTypeRow {
  id: Id
  typeName: string
}
