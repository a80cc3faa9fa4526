import { computed, provide, reactive, ref } from 'vue'
import { getCar, updateCar } from '@/api/carApi'
import { saveFormKey } from '@/composables/form/saveFormContext'
import { useSubmit } from '@/composables/form/useSubmit'
import { useLeaveLater } from '@/composables/useLeaveLater'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { Car } from '@/domain/car/record'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onLoad, usePage } from '@/platform/pages'
import { guard } from '@/utils/permission'

const LEAVE_AFTER_MS = 800

/**
 * Changes a car's status by hand. A car is no reviewed form, so this gives `vy-save-form` its context in place of
 * `useSaveForm`. That frame draws nothing to send until the car has loaded.
 */
export function useStatusEdit() {
  const { id } = usePage().query
  const leaveLater = useLeaveLater()
  const form = reactive<Required<Pick<Car, 'remark' | 'photo'>> & Pick<Car, 'status'>>({
    remark: null,
    photo: [],
  })
  const isSubmitted = ref(false)

  const resetStatus = () => (form.status = detail.value?.status)
  const { record: detail, state, load } = useRecordLoad(async () => (await getCar(id)).data, resetStatus)
  onLoad(load)

  const { submitting, submit, ...forFields } = useSubmit(
    form,
    {
      // What was entered stays, and goes over the car as it is by then with the next try.
      onFailed() {
        resetStatus()
        void load()
      },
    },
    {
      isAllowed: () => guard('car.edit'),
      async send() {
        if (!detail.value) throw new Error('The car has not been read')
        const trace = { page: tr('App车辆状态编辑'), action: tr('更新车辆状态') }
        const { status, ...entry } = form
        await updateCar(detail.value, status === detail.value.status ? entry : form, { trace })
      },
      afterSend() {
        isSubmitted.value = true
        showToast(tr('修改车辆状态成功'), { mask: true })
        leaveLater(LEAVE_AFTER_MS)
      },
    },
  )

  provide(saveFormKey, {
    state: computed(() => (detail.value ? 'ready' : state.value === 'empty' ? 'failed' : state.value)),
    isEdit: ref(true),
    submitting,
    isSubmitted,
    submit,
    reload: load,
    ...forFields,
    onPhotosChanged() {},
  })

  return { form }
}
