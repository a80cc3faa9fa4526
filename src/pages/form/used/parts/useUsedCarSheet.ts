import { reactive } from 'vue'
import { addUsedCar } from '@/api/usedCarApi'
import { defineContext } from '@/composables/defineContext'
import { useBusy } from '@/composables/useBusy'
import { useRestingTap } from '@/composables/useRestingTap'
import {
  hasEveryPhoto,
  toUsedCarParameters,
  usedCarSections,
  type CarPhotos,
  type Entries,
} from '@/domain/usedCar/sheet'
import { t, tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { guardCurrentRoute } from '@/utils/permission'
import { leavePage } from '@/utils/tab'

export const [provideUsedCarSheet, useUsedCarSheet] = defineContext('used-car sheet', () => {
  const { query } = usePage()
  const params = reactive<Entries>({})
  const carPhoto = reactive<CarPhotos>({})
  const { busy: submitLoading, run } = useBusy()

  async function save() {
    if (!guardCurrentRoute()) return
    if (!hasEveryPhoto(carPhoto)) return showToast(tr('车辆图片上传不完整'), { mask: true })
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
