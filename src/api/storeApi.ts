import type { StoreTreeRow } from '@/domain/lookups'
import { requestPage } from '@/utils/request'

export const storeTree = () => requestPage<StoreTreeRow>({ url: '/app/store/list' })
