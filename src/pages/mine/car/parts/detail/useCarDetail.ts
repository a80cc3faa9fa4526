import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getCar, insuranceCompanyTreeSelect, listCarLogs } from '@/api/carApi'
import { defineContext } from '@/composables/defineContext'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useLookup } from '@/composables/useLookup'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { prepareCarLogs, type CarLogReader } from '@/domain/car/log'
import type { Car } from '@/domain/car/record'
import { showTyreWarning } from '@/domain/car/tyres'
import { buildRoute, onShow, usePage } from '@/platform/pages'
import { useCarFixes } from './useCarFixes'

const noLogs: CarLogReader = () => []

export const [provideCarDetail, useCarDetail] = defineContext('car detail', () => {
  const { id } = usePage().query
  rememberReturnRoute({ type: 'redirectTo', url: buildRoute('/pages/mine/car/detail', { id }) })

  /** The car as it was last read. */
  const asRead = shallowRef<Car>()
  /** The same with the fixes that the server has taken since. `detail` adds those still on their way. */
  const saved = shallowRef<Car>()
  const { state, load: loadCar } = useRecordLoad(
    async () => (await getCar(id)).data,
    (car) => (saved.value = asRead.value = car),
  )
  const { detail, fix } = useCarFixes(saved, (isFixed) => {
    // A read under way may be older than the fix, and somebody else's change may be what refused it.
    if (!isFixed || state.value === 'loading') void loadCar()
  })

  const newestLogs = shallowRef(noLogs)
  const { state: logState, load: loadLogs } = useRecordLoad(
    () => listCarLogs(id),
    ({ data }) => (newestLogs.value = prepareCarLogs(data)),
  )
  const insurers = useLookup(insuranceCompanyTreeSelect, { enabled: false })

  // The server fills in the record's name, so after a fix it is out of date until the car is read again.
  const insurerName = computed(() => {
    const insurerId = saved.value?.insuranceCompanyId
    const nameAsRead = insurerId === asRead.value?.insuranceCompanyId && asRead.value?.insuranceCompanyName
    return nameAsRead || insurers.rows.find((insurer) => insurer.id === insurerId)?.companyName
  })

  /** Which of the sheets is open. */
  const isFixing = reactive({ tyres: false, insurer: false, inspectionDay: false, chassisNumber: false })
  /** The sheets are mounted when the first of them opens, since they would slow the opening of the page. */
  const needsFixSheets = ref(false)
  watch(isFixing, () => (needsFixSheets.value = true), { once: true })

  function load() {
    newestLogs.value = noLogs
    return Promise.all([loadCar(), loadLogs(), insurers.retry()])
  }
  onShow(load)

  return {
    state,
    detail,
    load,
    fix,
    insurers,
    insurerName,
    chassisNumber: computed(() => saved.value?.engineNumber),
    warnsOfTyres: computed(() =>
      showTyreWarning(detail.value?.carTyre, asRead.value?.carTyre, detail.value?.companyName),
    ),
    newestLogs,
    logState,
    loadLogs,
    isLogExpanded: ref(false),
    isFixing,
    needsFixSheets,
  }
})
