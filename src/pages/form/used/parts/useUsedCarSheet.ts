import { reactive } from 'vue'
import { addUsedCar } from '@/api/usedCarApi'
import { defineContext } from '@/composables/defineContext'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { useRestingTap } from '@/composables/useRestingTap'
import {
  toUsedCarParameters,
  usedCarChecks,
  usedCarSections,
  type CarPhotos,
  type Entries,
} from '@/domain/usedCar/sheet'
import { t } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { guardCurrentRoute } from '@/utils/permission'
import { leavePage } from '@/utils/tab'

export const [provideUsedCarSheet, useUsedCarSheet] = defineContext('used-car sheet', () => {
  const { query } = usePage()
  const params = reactive<Entries>({})
  const carPhoto = reactive<CarPhotos>({})
  const findFailure = useFirstFailure()
  const { busy: submitLoading, run } = useBusy()

  async function save() {
    if (!guardCurrentRoute()) return
    const failure = findFailure(usedCarChecks, () => carPhoto)
    if (failure) return showToast(failure.text, { mask: true })
    const record = toUsedCarParameters(query.car_id, carPhoto, params)
    const saved = await attempt(withLoading(t('tip_message.submit'), () => addUsedCar(record)))
    if (saved.ok) await leavePage()
  }

  const { isResting, tap: submit } = useRestingTap(() => run(save))

  return {
    sections: usedCarSections(),
    params,
    carPhoto,
    submitLoading,
    isResting,
    submit,
  }
})
