import type { StoreTreeRow } from '@/domain/lookups'
import { http } from '@/utils/request'

export const storeTree = () => http.page<StoreTreeRow>('/app/store/list')
