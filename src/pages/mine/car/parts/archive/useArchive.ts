import { computed, reactive } from 'vue'
import { allSettlement } from '@/api/form/formBaseApi'
import { defineContext } from '@/composables/defineContext'
import { useRecordList } from '@/composables/form/useRecordList'
import { archiveItems } from '@/domain/car/archive'
import { blankRecordFilter, isNarrowed, type RecordFilter } from '@/domain/form/baseList'
import { usePage } from '@/platform/pages'

export const [provideArchive, useArchive] = defineContext('usage archive', () => {
  const carId = usePage().query.car_id ?? null
  const blankFilter = (): RecordFilter & { status: number | null } => ({
    ...blankRecordFilter(),
    carId,
    status: null,
  })
  const params = reactive(blankFilter())
  const records = useRecordList({
    api: allSettlement,
    mode: 'list',
    items: archiveItems,
    query: () => params,
  })

  return {
    ...records,
    params,
    isFiltered: computed(() => isNarrowed(records.applied.value, blankFilter())),
    startOver: () => records.apply({ clear: true }),
    reset: () => Object.assign(params, blankFilter()),
  }
})
