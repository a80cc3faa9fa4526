/*
 * Derives stores and garages from one list, so that each place has one of both. The order matters:
 * cars take their garage and plate region by position.
 */
import { defineCollection } from '../core/collection.ts'

const places = [
  { name: '成田空港', address: '千葉県成田市取香 500' },
  { name: '羽田空港', address: '東京都大田区羽田 5-3-1' },
  { name: '新宿', address: '東京都新宿区西新宿 1-18-2' },
  { name: '関西空港', address: '大阪府泉佐野市りんくう往来北 1' },
  { name: '新千歳空港', address: '北海道千歳市柏台南 1-3-1' },
]

export interface Store {
  id: number
  storeName: string
  storeAddress: string
  garageId: number
}

export interface Garage {
  id: number
  garageName: string
  garageAddress: string
  grabbingStatus: '0' | '1'
  grabbingDays: number
}

/**
 * `garageId` holds only while garages are numbered from 1 in list order.
 */
export const stores = defineCollection<Store>('stores', () =>
  places.map(({ name, address }, index) => ({
    storeName: `${name}店`,
    storeAddress: address,
    garageId: index + 1,
  })),
)

/**
 * The first four get '1', the last '0'.
 */
export const garages = defineCollection<Garage>('garages', () =>
  places.map(({ name, address }, index) => ({
    garageName: `${name}車庫`,
    garageAddress: address,
    grabbingStatus: index < 4 ? '1' : '0',
    grabbingDays: 3,
  })),
)
