import type { ErpPage, Identified } from '@/domain/erp/records'
import { toArray, toNumber } from '@/domain/values'
import { useSearchList } from '../useSearchList'

/** A paged list over one of the ERP's `/page` calls. It asks for nothing until its first `reload`. */
export const useErpPages = <Search extends object, Row extends Identified>(
  search: Search,
  fetchPage: (query: Search & { pageNo: number; pageSize: number }) => Promise<ErpPage<Row> | null>,
  kind?: string,
) =>
  useSearchList(
    search,
    async (query) => {
      // The ERP calls the page's number `pageNo`.
      const page = await fetchPage({ ...query, pageNum: undefined, pageNo: query.pageNum })
      return { rows: toArray<Row>(page?.list), total: toNumber(page?.total) }
    },
    { immediate: false, kind },
  )
