import { reactive } from 'vue'
import { addUsedCar } from '@/api/usedCarApi'
import { defineContext } from '@/composables/defineContext'
import { useSubmit } from '@/composables/form/useSubmit'
import { useRestingTap } from '@/composables/useRestingTap'
import {
  toUsedCarParameters,
  usedCarChecks,
  usedCarSections,
  type CarPhotos,
  type Entries,
} from '@/domain/usedCar/sheet'
import { usePage } from '@/platform/pages'
import { guardCurrentRoute } from '@/utils/permission'
import { leavePage } from '@/utils/tab'

export const [provideUsedCarSheet, useUsedCarSheet] = defineContext('used-car sheet', () => {
  const { query } = usePage()
  const params = reactive<Entries>({})
  const carPhoto = reactive<CarPhotos>({})

  const form = useSubmit(
    carPhoto,
    { checks: usedCarChecks },
    {
      isAllowed: guardCurrentRoute,
      send: () => addUsedCar(toUsedCarParameters(query.car_id, carPhoto, params)),
      afterSend: leavePage,
    },
  )
  const { isResting, tap: submit } = useRestingTap(form.submit)

  return {
    sections: usedCarSections(),
    params,
    carPhoto,
    submitLoading: form.submitting,
    isResting,
    submit,
  }
})
