import { computed, reactive } from 'vue'
import { carModalTreeSelect, garageTreeSelect } from '@/api/carDictApi'
import { freeStatistics } from '@/api/carStatisticsApi'
import { defineContext } from '@/composables/defineContext'
import { useLookup } from '@/composables/useLookup'
import { availabilityQuery, type AvailabilityFilter } from '@/domain/car/availability'
import { wholeFleet } from '@/domain/car/filters'
import { cloneData, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { todayText } from '@/utils/clock'

const fromToday = (): AvailabilityFilter => ({ ...wholeFleet(), getStartTime: todayText(), getEndTime: '' })

export const [provideAvailability, useAvailability] = defineContext('availability', () => {
  const params = reactive(fromToday())
  const opening = fromToday()
  const garages = useLookup(garageTreeSelect)
  const modelGroups = useLookup(carModalTreeSelect)
  /** One row: the days, and the filter they were asked under, whatever has been chosen in the sheet since. */
  const statistics = useLookup(fetchStatistics, { onFailure: () => showToast(tr('获取数据失败')) })

  async function fetchStatistics() {
    const filter = cloneData(params)
    const { rows: days } = await freeStatistics(availabilityQuery(filter))
    return { rows: [{ days, filter }] }
  }

  return {
    params,
    statistics,
    days: computed(() => statistics.rows[0]?.days ?? []),
    applied: computed(() => statistics.rows[0]?.filter ?? opening),
    garages,
    modelGroups,
    reset: () => Object.assign(params, fromToday()),
    garageNames: (ids: Id[]) =>
      ids.flatMap((id) => garages.rows.find((garage) => garage.id === id)?.garageName ?? []).join(', '),
  }
})
