import { reactive, ref, watch } from 'vue'
import { insuranceCompanyTreeSelect, listCar } from '@/api/carApi'
import { onUpdateItem } from '@/composables/onUpdateItem'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLookup } from '@/composables/useLookup'
import { usePagedList } from '@/composables/usePagedList'
import { blankInsuranceFilter, readStatusListQuery } from '@/domain/car/filters'
import { CarStatus } from '@/domain/car/status'
import { cloneData } from '@/domain/values'
import { onShow, preloadPage, usePage } from '@/platform/pages'
import { useStatusCounts } from '../useStatusCounts'

export function useStatusList() {
  const page = usePage()
  const opening = readStatusListQuery(page.query)
  const status = ref(opening.status)
  /** Edited by the sheet. The list and its counts go by `applied`, so that they always agree. */
  const params = reactive(opening.filter)
  const applied = cloneData(params)

  const search = () => ({ ...applied, status: status.value === CarStatus.all ? null : status.value })
  const list = usePagedList({ search, fetch: listCar, pageSize: 15 })
  onUpdateItem(list, { kind: 'car' })
  const { counts, loadCounts } = useStatusCounts(() => applied)
  const insurers = useLookup(insuranceCompanyTreeSelect, { enabled: false })
  onShow(() => {
    void insurers.retry()
    void loadCounts()
  })
  watch(
    () => list.rows,
    () => preloadPage('/pages/mine/car/detail'),
    { once: true, flush: 'post' },
  )
  // A change may be answered only when the user is back here.
  useAppEvent('updateItem', ({ kind }) => {
    if (kind === 'car' && page.isVisible.value) void loadCounts()
  })

  function reloadList() {
    page.scrollToTop()
    return list.reload({ clear: true })
  }

  return {
    status,
    params,
    list,
    counts,
    insurers,
    loadCounts,
    reloadList,
    applyFilter() {
      Object.assign(applied, cloneData(params))
      return Promise.all([reloadList(), loadCounts()])
    },
    resetFilter: () => Object.assign(params, blankInsuranceFilter(), { carTyre: null }),
  }
}
