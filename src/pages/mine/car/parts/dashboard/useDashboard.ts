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

/** Resolves whether the rows arrived. */
async function reloadLookup(lookup: Lookup<unknown>) {
  await lookup.retry()
  return lookup.state !== 'failed'
}

/** Ends when every load has succeeded, or as soon as one has resolved false. */
function untilAllOrFailure(loads: Promise<boolean>[]) {
  const all = Promise.all(loads)
  return Promise.race(loads.map((load) => load.then((hasSucceeded) => (hasSucceeded ? all : undefined))))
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

  const refresh = () =>
    untilAllOrFailure([...[insurers, garages, modelGroups].map(reloadLookup), loadCounts(), loadPlates()])

  onShow(() => {
    params.isInsurance = null
    return refresh()
  })
  onPullDownRefresh(refresh)

  return { params, counts, loadCounts, insurers, garages, modelGroups, plates, loadPlates }
})
