import { computed, reactive, shallowRef } from 'vue'
import { getUserTree, listFormStatistics } from '@/api/order'
import { chosenLabels } from '@/components/vy-select/options'
import { useLookup } from '@/composables/useLookup'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { moneyTotals } from '@/domain/form/moneyStatistics'
import type { UserOption } from '@/domain/user/userOption'
import { cloneData, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { onLoad, onPullDownRefresh } from '@/platform/pages'
import { todayText } from '@/utils/clock'

export interface StatisticsFilter {
  getStartTime: string
  getEndTime: string
  userIds: Id[]
}

export const operatorNames = (operators: readonly UserOption[], userIds: readonly Id[]) =>
  chosenLabels(operators, { labelKey: 'nickName', valueKey: 'userId' }, userIds).join(',')

export function useMoneyStatistics() {
  const today = todayText()
  const filter = reactive<StatisticsFilter>({ getStartTime: today, getEndTime: today, userIds: [] })
  /** What the totals on show were asked with; the sheet's changes wait for `apply`. */
  const applied = shallowRef(cloneData(filter))
  const operators = useLookup(getUserTree, { enabled: false })

  const { record: statistics, state, load } = useRecordLoad(() => listFormStatistics(applied.value))

  function loadTotals() {
    statistics.value = undefined
    return load()
  }

  const loadAll = () => Promise.all([loadTotals(), operators.retry()])
  onLoad(loadAll)
  onPullDownRefresh(loadAll)

  return {
    filter,
    operators,
    state,
    loadTotals,
    totals: computed(() => moneyTotals(statistics.value?.rows)),
    chosenOperators: computed(() => operatorNames(operators.rows, applied.value.userIds)),
    dateLine: computed(() => {
      const { getStartTime, getEndTime } = applied.value
      return getStartTime || getEndTime ? getStartTime + tr(' 至 ') + getEndTime : tr('全部')
    }),
    apply() {
      applied.value = cloneData(filter)
      return loadTotals()
    },
  }
}
