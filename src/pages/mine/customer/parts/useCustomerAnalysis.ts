import { computed, ref, shallowRef } from 'vue'
import { getSupportAuthAnalysis, getSupportCustomerPage } from '@/api/customerAnalysisApi'
import { listCustomer } from '@/api/customerApi'
import { useLatest } from '@/composables/useLatest'
import {
  dateLine,
  summaryCards,
  timeQuery,
  type AnalysisCard,
  type TimeQuery,
} from '@/domain/customer/analysis'
import { toRecord } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'

export const defaultQuery = () => timeQuery('last7days', new Date())

/** Null when neither list tells its total. */
async function countCustomers(): Promise<number | null> {
  for (const list of [getSupportCustomerPage, listCustomer]) {
    const { total } = toRecord((await attempt(list({ pageNum: 1, pageSize: 1 }))).value)
    if (total != null && Number.isFinite(Number(total))) return Number(total)
  }
  return null
}

export function useCustomerAnalysis() {
  const params = ref(defaultQuery())
  const loading = ref(false)
  const figures = shallowRef({
    cards: [] as AnalysisCard[],
    dateNote: '',
    customerTotal: null as number | null,
  })
  const latest = useLatest()

  async function load(query: TimeQuery = params.value) {
    const isCurrent = latest.take()
    params.value = { ...query }
    loading.value = true
    const { startDate, endDate } = query
    const replies = await Promise.all([
      getSupportAuthAnalysis({ startDate, endDate }),
      countCustomers(),
    ]).catch(() => showToast(tr('加载客户分析失败')))
    if (!isCurrent()) return
    loading.value = false
    if (!replies) return
    const [{ cards, dateNote }, customerTotal] = replies
    figures.value = {
      cards: Array.isArray(cards) ? cards : [],
      dateNote: dateNote || dateLine(query),
      customerTotal,
    }
  }

  return {
    loading,
    load,
    period: computed(() => dateLine(params.value)),
    dateNote: computed(() => figures.value.dateNote),
    cards: computed(() => summaryCards(figures.value.cards, figures.value.customerTotal)),
  }
}
