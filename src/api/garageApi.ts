import type { GarageRow } from '@/domain/lookups'
import { http, requestPage, type PageQuery } from '@/utils/request'

export const listGarage = (params?: PageQuery) => requestPage<GarageRow>({ url: '/app/garage/list', params })

export const updateGarage = (garage: GarageRow) => http.put('/app/garage', garage)
