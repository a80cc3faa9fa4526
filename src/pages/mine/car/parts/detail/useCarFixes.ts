import { computed, shallowReactive, type Ref } from 'vue'
import { updateCar } from '@/api/carApi'
import type { Car } from '@/domain/car/record'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { guard } from '@/utils/permission'

/**
 * Corrections to the `saved` car. They may overlap, so each is laid over the record while it is on its way
 * and not written into it: one that fails is simply taken off again.
 */
export function useCarFixes(saved: Ref<Car | undefined>, onAnswered: (isFixed: boolean) => void) {
  const pending = shallowReactive(new Set<Partial<Car>>())
  const pendingChanges = () => [...pending].reduce((all, changes) => ({ ...all, ...changes }), {})
  const detail = computed(() => saved.value && { ...saved.value, ...pendingChanges() })

  /** Resolves whether the server took it. */
  async function fix(right: 'car.edit' | 'car.inspect', action: string, changes: Partial<Car>) {
    if (!guard(right) || !saved.value) return false
    pending.add(changes)
    const trace = { page: tr('App车辆详情'), action }
    const update = await attempt(updateCar(saved.value, changes, { trace }))
    pending.delete(changes)
    if (update.ok) {
      saved.value = update.value
      showToast(tr('修正成功'))
    }
    onAnswered(update.ok)
    return update.ok
  }

  return { detail, fix }
}
