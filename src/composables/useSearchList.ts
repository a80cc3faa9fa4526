import { toValue, type MaybeRefOrGetter } from 'vue'
import { cloneData, type MaybeId } from '@/domain/values'
import { onUpdateItem } from './onUpdateItem'
import { usePagedList } from './usePagedList'

/**
 * A paged list over a search that a sheet edits in place. The search is read at each reload,
 * so that edits which were never applied cannot mix the rows of two searches.
 */
export function useSearchList<Search extends object, Row extends { id?: MaybeId }>(
  search: MaybeRefOrGetter<Search>,
  fetchPage: (
    query: Search & { pageNum: number; pageSize: number },
  ) => Promise<{ rows: Row[]; total?: number }>,
  {
    kind,
    ...options
  }: {
    /** The kind of record, for a list that follows what `updateItem` says of its rows. */
    kind?: string
    pageSize?: number
    immediate?: boolean
    keyOf?: (row: Row) => unknown
  } = {},
) {
  let applied = toValue(search)
  const list = usePagedList<{ rows: Row[]; total?: number }>({
    ...options,
    fetch(page, isReload) {
      if (isReload) applied = cloneData(toValue(search))
      return fetchPage({ ...applied, ...page })
    },
  })
  if (kind) onUpdateItem(list, { kind, query: () => applied })
  return list
}
