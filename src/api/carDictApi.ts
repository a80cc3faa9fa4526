import type { CarModelRow, CarTreeRow, CarTypeRow, GarageRow } from '@/domain/lookups'
import { http } from '@/utils/request'

export { storeTree as storeTreeSelect } from './storeApi'

export const carBrandTreeSelect = () => http.page('/admin/car/brand/tree')

export const carCompanyTreeSelect = () => http.page('/admin/car/company/tree')

export const carModalTreeSelect = () => http.page<CarModelRow>('/admin/car/model/tree')

export const carTreeSelect = () => http.page<CarTreeRow>('/admin/car/tree')

export const carTypeTreeSelect = (belongModelName?: string | null, belongBrandName?: string | null) =>
  http.page<CarTypeRow>('/admin/car/type/tree', { params: { belongModelName, belongBrandName } })

export const garageTreeSelect = () => http.page<GarageRow>('/app/garage/list')
