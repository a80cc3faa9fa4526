import type { GarageRow } from '@/domain/lookups'
import type { Id } from '@/domain/values'
import { overLatest } from '@/utils/overLatest'
import { http, requestPage, type PageQuery } from '@/utils/request'

export const listGarage = (params?: PageQuery) => requestPage<GarageRow>({ url: '/app/garage/list', params })

/** The server takes the whole garage. Resolves it as it was sent. */
export async function updateGarage(id: Id, setting: Partial<GarageRow>) {
  const latest = listGarage().then(({ rows }) => ({ data: rows.find((row) => row.id === id) }))
  const garage = await overLatest(latest, setting)
  await http.put('/app/garage', garage)
  return garage
}
