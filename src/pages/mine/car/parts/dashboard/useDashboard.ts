import { reactive } from 'vue'
import { insuranceCompanyTreeSelect } from '@/api/carApi'
import { carModalTreeSelect, garageTreeSelect } from '@/api/carDictApi'
import { defineContext } from '@/composables/defineContext'
import { useLookup, type Lookup } from '@/composables/useLookup'
import {
  blankInsuranceFilter,
  blankMonthFilter,
  wholeFleet,
  type DashboardFilter,
} from '@/domain/car/filters'
import { onPullDownRefresh, onShow } from '@/platform/pages'
import { useStatusCounts } from '../useStatusCounts'
import { usePlates } from './usePlates'

async function askAgain(lookup: Lookup<unknown>) {
  await lookup.retry()
  return lookup.state !== 'failed'
}

export const [provideDashboard, useDashboard] = defineContext('fleet dashboard', () => {
  const params = reactive<DashboardFilter>({
    ...wholeFleet(),
    ...blankInsuranceFilter(),
    ...blankMonthFilter(),
  })
  const { counts, loadCounts } = useStatusCounts(() => params)
  const insurers = useLookup(insuranceCompanyTreeSelect, { enabled: false })
  const garages = useLookup(garageTreeSelect, { enabled: false })
  const modelGroups = useLookup(carModalTreeSelect, { enabled: false })
  const { plates, loadPlates } = usePlates()

  /** Ends when all have answered, or as soon as one has failed. */
  function refresh() {
    const loads = [...[insurers, garages, modelGroups].map(askAgain), loadCounts(), loadPlates()]
    const all = Promise.all(loads)
    return Promise.race(loads.map(async (load) => (await load) && all))
  }

  onShow(() => {
    params.isInsurance = null
    counts.value = undefined
    return refresh()
  })
  onPullDownRefresh(refresh)

  return { params, counts, loadCounts, insurers, garages, modelGroups, plates, loadPlates }
})
