import { computed, shallowRef } from 'vue'
import { onUpdateItem } from '@/composables/onUpdateItem'
import { usePagedList } from '@/composables/usePagedList'
import { recordKey, type BaseListQuery, type BaseListRow } from '@/domain/form/baseList'
import { selectItems, type FormTypeItem } from '@/domain/form/formTypeItems'
import { formKinds } from '@/domain/form/kinds'
import type { FormTypeMode } from '@/domain/permission/formTypes'
import { cloneData } from '@/domain/values'
import { buildRoute, usePage } from '@/platform/pages'
import { canAccessFormType, filterFormTypeItems } from '@/utils/permission'

interface RecordListOptions {
  api: (query: BaseListQuery) => Promise<{ rows: BaseListRow[]; total?: number | null }>
  /** The right that a kind needs for its rows to be listed. */
  mode: FormTypeMode
  /** The filters as they stand; read at the start and by `apply`. */
  query: () => BaseListQuery
  /** Off: nothing is asked for until the list is reloaded. */
  immediate?: boolean
  /** The kinds that the filter offers and the cards open; all unless given. */
  items?: readonly FormTypeItem[]
}

/** The records of every kind that the user may see, kept in step with the detail pages opened from it. */
export function useRecordList({ api, mode, query, immediate, items = selectItems }: RecordListOptions) {
  const page = usePage()
  // Every page is asked for under one filter, whatever has been typed into the sheet since.
  const applied = shallowRef(cloneData(query()))

  const list = usePagedList({
    search: applied,
    fetch: api,
    filter: (row) => canAccessFormType(row.formType, mode),
    keyOf: recordKey,
    immediate,
  })

  onUpdateItem(list, {
    kind: ({ formType }) => {
      // Under this filter a row's status is a step of handling, which its record does not tell.
      if (applied.value.delProgress) return undefined
      return formKinds.find(({ type }) => type === Number(formType))?.apiPath
    },
    fieldsOf: ({ status, orderId, carNumber }) => cloneData({ status, orderId, carNumber }),
  })

  const itemOf = (formType: unknown) => items.find(({ value }) => value === Number(formType))

  return {
    list,
    itemOf,
    applied,
    formTypes: computed(() =>
      filterFormTypeItems(items, mode).map(({ value, label }) => ({ value, label: label() })),
    ),
    apply(options?: { clear?: boolean }) {
      applied.value = cloneData(query())
      page.scrollToTop()
      return list.reload(options)
    },
    detailUrl({ formType, byId }: BaseListRow, index: number) {
      const path = itemOf(formType)?.path
      return path && buildRoute(path, { id: byId, index })
    },
  }
}
