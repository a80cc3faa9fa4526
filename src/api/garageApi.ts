import type { GarageRow } from '@/domain/lookups'
import { checkEdit } from '@/utils/checked'
import { http, type PageQuery } from '@/utils/request'

export const listGarage = (params?: PageQuery) => http.page<GarageRow>('/app/garage/list', { params })

/** The server takes the whole garage. Resolves it as it was sent. */
export function updateGarage(opened: GarageRow, setting: Partial<GarageRow>) {
  const read = async () => (await listGarage()).rows.find(({ id }) => id === opened.id)
  return checkEdit(read, { opened, mine: setting }, async (garage) => {
    await http.put('/app/garage', garage)
    return garage
  })
}
