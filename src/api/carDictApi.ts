import type { CarModelRow, CarTreeRow, CarTypeRow, GarageRow } from '@/domain/lookups'
import { requestPage } from '@/utils/request'

export { storeTree as storeTreeSelect } from './storeApi'

export const carBrandTreeSelect = () => requestPage({ url: '/admin/car/brand/tree' })

export const carCompanyTreeSelect = () => requestPage({ url: '/admin/car/company/tree' })

export const carModalTreeSelect = () => requestPage<CarModelRow>({ url: '/admin/car/model/tree' })

export const carTreeSelect = () => requestPage<CarTreeRow>({ url: '/admin/car/tree' })

export const carTypeTreeSelect = (belongModelName?: string | null, belongBrandName?: string | null) =>
  requestPage<CarTypeRow>({ url: '/admin/car/type/tree', params: { belongModelName, belongBrandName } })

export const garageTreeSelect = () => requestPage<GarageRow>({ url: '/app/garage/list' })
