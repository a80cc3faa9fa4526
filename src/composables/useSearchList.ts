import { cloneData, type MaybeId } from '@/domain/values'
import { usePagedList } from './usePagedList'

/**
 * A paged list over a search that a sheet edits in place. The search is read at each reload,
 * so that edits which were never applied cannot mix the rows of two searches.
 */
export function useSearchList<Search extends object, Row extends { id?: MaybeId }>(
  search: Search,
  fetchPage: (
    query: Search & { pageNum: number; pageSize: number },
  ) => Promise<{ rows: Row[]; total?: number }>,
  options?: { pageSize?: number; immediate?: boolean; keyOf?: (row: Row) => unknown },
) {
  let applied = search
  return usePagedList<{ rows: Row[]; total?: number }>({
    // A record made meanwhile pushes a listed one onto the next page.
    keyOf: (row) => row.id ?? row,
    ...options,
    fetch(page) {
      if (page.pageNum === 1) applied = cloneData(search)
      return fetchPage({ ...applied, ...page })
    },
  })
}
