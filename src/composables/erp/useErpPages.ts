import type { ErpPage, Identified } from '@/domain/erp/records'
import { toArray, toNumber } from '@/domain/values'
import { onUpdateItem } from '../onUpdateItem'
import { usePagedList } from '../usePagedList'

/** A paged list over one of the ERP's `/page` calls. It asks for nothing until its first `reload`. */
export function useErpPages<Search extends object, Row extends Identified>(
  search: Search,
  fetchPage: (query: Search & { pageNo: number; pageSize: number }) => Promise<ErpPage<Row> | null>,
  kind?: string,
) {
  const list = usePagedList({
    search,
    async fetch(query: Search & { pageNum: number; pageSize: number }) {
      // The ERP calls the page's number `pageNo`.
      const page = await fetchPage({ ...query, pageNum: undefined, pageNo: query.pageNum })
      return { rows: toArray<Row>(page?.list), total: toNumber(page?.total) }
    },
    immediate: false,
  })
  if (kind) onUpdateItem(list, { kind })
  return list
}
