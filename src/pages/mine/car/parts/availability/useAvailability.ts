import { reactive, ref, shallowRef } from 'vue'
import { carModalTreeSelect, garageTreeSelect } from '@/api/carDictApi'
import { freeStatistics } from '@/api/carStatisticsApi'
import { defineContext } from '@/composables/defineContext'
import { useLatest } from '@/composables/useLatest'
import { useLookup } from '@/composables/useLookup'
import {
  availabilityQuery,
  type AvailabilityFilter,
  type CarAvailabilityRow,
} from '@/domain/car/availability'
import { wholeFleet } from '@/domain/car/filters'
import { cloneData, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onLoad } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { todayText } from '@/utils/clock'

const fromToday = (): AvailabilityFilter => ({ ...wholeFleet(), getStartTime: todayText(), getEndTime: '' })

export const [provideAvailability, useAvailability] = defineContext('availability', () => {
  const params = reactive(fromToday())
  /** The filter that the days on show were asked under, whatever has been chosen in the sheet since. */
  const applied = shallowRef(fromToday())
  const days = shallowRef<CarAvailabilityRow[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const garages = useLookup(garageTreeSelect)
  const modelGroups = useLookup(carModalTreeSelect)
  const latest = useLatest()

  async function fetchData() {
    const isCurrent = latest.take()
    const filter = cloneData(params)
    state.value = 'loading'
    const reply = await attempt(freeStatistics(availabilityQuery(filter)))
    if (!isCurrent()) return
    state.value = reply.ok ? 'ready' : 'failed'
    if (reply.ok) {
      days.value = reply.value.rows
      applied.value = filter
    } else {
      console.warn('[availability] loading the statistics failed', reply.error)
      showToast(tr('获取数据失败'))
    }
  }
  onLoad(fetchData)

  return {
    params,
    applied,
    days,
    state,
    garages,
    modelGroups,
    fetchData,
    reset: () => Object.assign(params, fromToday()),
    garageNames: (ids: Id[]) =>
      ids.flatMap((id) => garages.rows.find((garage) => garage.id === id)?.garageName ?? []).join(', '),
  }
})
