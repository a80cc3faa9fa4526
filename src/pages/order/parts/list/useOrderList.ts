import { computed, reactive, ref, shallowRef } from 'vue'
import { onSeenAgain } from '@/composables/onSeenAgain'
import { useAppEvent } from '@/composables/useAppEvent'
import { formatDate } from '@/domain/dates'
import type { RentalOrderQuery } from '@/domain/order/query'
import { OrderStatus, TaskType } from '@/domain/order/record'
import { OrderTab } from '@/domain/order/tabs'
import { comingQuickOptions, quickRange } from '@/domain/quickRanges'
import { cloneData, isAnySet } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { onPullDownRefresh, preloadPage, usePage } from '@/platform/pages'
import { can, guard } from '@/utils/permission'
import { quietly, type CallOptions } from '@/utils/request'
import type { DateRange } from './DateRangePicker.vue'
import { useHeldCards } from './useHeldCards'
import { useTasks } from './useTasks'

declare module '@/platform/bus' {
  interface AppEvents {
    /**
     * The handover of the task at this position of the order list is done. Part of a fixed interface: no screen emits
     * it.
     */
    updateOrderItem: { index: number; type: number }
  }
}

const blankFilter = (): RentalOrderQuery => ({
  getStartTime: null,
  getEndTime: null,
  orderId: '',
  carId: null,
  carNumber: null,
  getStoreIds: [],
  returnStoreIds: [],
})

/** The tabs and the filter of the order list, and the tasks they select. */
export function useOrderList() {
  const page = usePage()
  const isStoreManager = can('order.operate')
  const current = ref<number>(OrderTab.all)
  /** What the filter sheet edits; further pages go with the copy that was taken for the first. */
  const orderParams = reactive(blankFilter())
  const applied = shallowRef(blankFilter())
  const activeOption = ref(0)
  const isFiltered = computed(() => isAnySet(applied.value))
  /** The filter sheet sends dates with whatever is searched for, today's unless others were chosen. */
  const searchedDates = computed(() => {
    const { getStartTime, getEndTime } = applied.value
    return [...new Set([getStartTime, getEndTime])].filter(Boolean).join(' ~ ')
  })
  const tasks = useTasks(current, applied)
  useHeldCards(() => tasks.list.rows)

  const tabList = computed(() => {
    const labels = isStoreManager
      ? [tr('全部订单'), tr('待取车'), tr('待还车'), tr('订单池')]
      : [tr('我的订单'), tr('待取车'), tr('待还车')]
    return labels.map((label, value) => ({ label, value, count: tasks.counts[value] }))
  })

  function search(changes: RentalOrderQuery, quickOption = 0) {
    Object.assign(orderParams, changes)
    activeOption.value = quickOption
    applied.value = cloneData(orderParams)
    page.scrollToTop()
    void tasks.list.reload({ clear: true })
  }

  const applyFilter = ({ formatStartDate, formatEndDate, activeQuickOption }: DateRange) =>
    search({ getStartTime: formatStartDate, getEndTime: formatEndDate }, activeQuickOption)
  const resetFilter = () => search(blankFilter())
  /** Searches on for the same order, car and stores. */
  const resetDates = () => search({ getStartTime: null, getEndTime: null })

  function changeTab(tab: number) {
    if (tab === OrderTab.pool && !guard('order.operate')) return
    current.value = tab
    resetFilter()
  }

  /** What was "today" when it was chosen may be yesterday by now. Gives whether it was. */
  function followDay() {
    const { getStartTime } = applied.value
    const now = new Date()
    const chosen = comingQuickOptions()[activeOption.value]?.value
    if (!getStartTime || !chosen || getStartTime > formatDate(now)) return false
    // "Tomorrow" has come, and is "today" from now on.
    if (chosen === 'tomorrow') activeOption.value = 0
    const range = quickRange(chosen === 'tomorrow' ? 'today' : chosen, now)
    if (!range || getStartTime === range.start) return false
    const dates = { getStartTime: range.start, getEndTime: range.end }
    Object.assign(orderParams, dates)
    applied.value = { ...applied.value, ...dates }
    return true
  }

  async function countPool(options?: CallOptions) {
    if (isStoreManager && can('order.operate') && current.value !== OrderTab.pool)
      await tasks.countPool(options)
  }

  /** The page of the list that ends the screen. */
  function pageInView() {
    const { scrollTop, clientHeight, scrollHeight } = page.scroller.value ?? document.body
    return Math.ceil((tasks.list.pageNum * (scrollTop + clientHeight)) / scrollHeight)
  }

  useAppEvent('updateOrderItem', ({ index, type }) => {
    const id = tasks.list.rows[index]?.id
    const status = Number(type) === TaskType.pickUp ? OrderStatus.awaitingReturn : OrderStatus.done
    if (id) bus.emit('updateItem', { kind: 'order', id, item: { status } })
  })

  // The paged list reloads the rows itself.
  onPullDownRefresh(() => {
    if (followDay() || JSON.stringify(applied.value) !== JSON.stringify(orderParams)) tasks.list.clear()
    applied.value = cloneData(orderParams)
    return countPool()
  })

  onSeenAgain(async (mayShow) => {
    if (followDay()) {
      await tasks.list.refresh()
      if (tasks.list.failed) return false
    } else if (!(await tasks.list.readAgain(mayShow, pageInView))) return false
    void countPool(quietly)
    return true
  })

  void tasks.list.reload().then(() => preloadPage('/pages/order/orderDetail'))
  void countPool()

  return {
    isStoreManager,
    current,
    tabList,
    orderParams,
    activeOption,
    isFiltered,
    searchedDates,
    tasks,
    changeTab,
    applyFilter,
    resetFilter,
    resetDates,
  }
}
