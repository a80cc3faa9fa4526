import { computed, reactive } from 'vue'
import { useErpOptions } from '@/composables/erp/useErpOptions'
import { useErpPages } from '@/composables/erp/useErpPages'
import { hasArrived, lookupOf, rowsOf, type Rows } from '@/composables/useLookup'
import type { ErpOption, ErpPage, Identified } from '@/domain/erp/records'
import type { MaybeId } from '@/domain/values'
import { onShow } from '@/platform/pages'
import { guardErpAccess } from '@/utils/permission/erp'
import type { FilterValues, ListFilter } from './filters'

interface ListOptions<Row> {
  permission: string
  deniedText: string
  /** The kind of record, when the app also writes it. */
  kind?: string
  fetch: (query: object) => Promise<ErpPage<Row> | null>
  /** The search row, by its key in the query. */
  search?: { name: string; placeholder: string }
  filters?: ListFilter[]
  /** What the filters start from. */
  initial?: FilterValues
}

const mayArrive = (options?: Rows<ErpOption>) => !hasArrived(options) && !lookupOf(options)?.refused

/** A list page's state, for `ErpListPage`. Every show reads its rows again; a search or a filter starts from page 1. */
export function useErpList<Row extends Identified>(setup: ListOptions<Row>) {
  const { search, filters = [] } = setup
  const pageAuthorized = guardErpAccess(setup.permission, setup.deniedText)
  const query = reactive<FilterValues>({ ...setup.initial })
  const list = useErpPages(query, setup.fetch, setup.kind)

  const calls = filters.flatMap(({ name, options }) =>
    Array.isArray(options) ? [] : [[name, options] as const],
  )
  const { options: loaded, loadOptions } = useErpOptions(Object.fromEntries(calls))
  const shownFilters = computed(() =>
    filters
      .map((filter) => ({
        ...filter,
        options: Array.isArray(filter.options) ? filter.options : (loaded[filter.name] ?? []),
      }))
      .filter(({ name, options }) => rowsOf(options).length > 0 || mayArrive(options) || query[name]),
  )

  function reloadList() {
    if (pageAuthorized) void list.reload({ clear: true })
  }

  function setFilter(name: string, value: MaybeId) {
    query[name] = value
    reloadList()
  }

  function setKeyword(text: string) {
    if (search) query[search.name] = text
  }

  if (pageAuthorized) {
    void loadOptions()
    onShow(() => void list.refresh())
  }

  return { pageAuthorized, search, query, shownFilters, reloadList, setFilter, setKeyword, list }
}

export type ErpList<Row extends Identified> = ReturnType<typeof useErpList<Row>>
