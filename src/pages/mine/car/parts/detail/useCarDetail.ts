import { computed, reactive, ref, shallowRef } from 'vue'
import { getCar, insuranceCompanyTreeSelect, listCarLogs } from '@/api/carApi'
import { defineContext } from '@/composables/defineContext'
import { rememberReturnRoute } from '@/composables/form/returnRoute'
import { useLookup } from '@/composables/useLookup'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { prepareCarLogs, type CarLog } from '@/domain/car/log'
import type { Car } from '@/domain/car/record'
import { showTyreWarning } from '@/domain/car/tyres'
import { buildRoute, onShow, usePage } from '@/platform/pages'
import { useCarFixes } from './useCarFixes'

export const [provideCarDetail, useCarDetail] = defineContext('car detail', () => {
  const { id } = usePage().query
  rememberReturnRoute({ type: 'redirectTo', url: buildRoute('/pages/mine/car/detail', { id }) })

  const saved = shallowRef<Car>()
  const tyreAsRead = ref<Car['carTyre']>()
  /** The server fills in the record's name, so after a fix it is out of date until the car is read again. */
  const insurerName = ref<Car['insuranceCompanyName']>()
  const { detail, fix } = useCarFixes(saved)
  const { state, load: loadCar } = useRecordLoad(
    async () => (await getCar(id)).data,
    (car) => {
      saved.value = car
      tyreAsRead.value = car.carTyre
      insurerName.value = car.insuranceCompanyName
    },
  )

  const logs = shallowRef<CarLog[]>([])
  const { state: logState, load: loadLogs } = useRecordLoad(
    () => listCarLogs(id),
    ({ data }) => (logs.value = prepareCarLogs(data)),
  )
  const insurers = useLookup(insuranceCompanyTreeSelect, { enabled: false })

  function load() {
    logs.value = []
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
      showTyreWarning(detail.value?.carTyre, tyreAsRead.value, detail.value?.companyName),
    ),
    logs,
    logState,
    isLogExpanded: ref(false),
    isFixing: reactive({ tyres: false, insurer: false, inspectionDay: false, chassisNumber: false }),
  }
})
