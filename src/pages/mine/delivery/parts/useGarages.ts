import { reactive, ref } from 'vue'
import { listGarage, updateGarage } from '@/api/garageApi'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { GarageRow } from '@/domain/lookups'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onLoad } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { guard } from '@/utils/permission'

/** The garages and their dispatch settings. */
export function useGarages() {
  const garageData = ref<GarageRow[]>([])
  const { state, load } = useRecordLoad(
    () => listGarage(),
    ({ rows }) => (garageData.value = rows),
  )
  /** A garage goes out whole, so it takes one change at a time. */
  const saving = reactive(new Set<Id>())

  onLoad(load)

  /** Shows the setting at once and takes it back if the server refuses. False when nothing was sent. */
  async function save(garage: GarageRow, setting: Partial<GarageRow>) {
    if (!guard('order.operate') || saving.has(garage.id)) return false
    const opened = { ...garage }
    saving.add(garage.id)
    Object.assign(garage, setting)
    const update = await attempt(updateGarage(opened, setting))
    Object.assign(garage, update.value ?? opened)
    saving.delete(garage.id)
    if (update.ok) showToast(tr('修改成功'))
    else void load()
    return true
  }

  return { garageData, state, load, saving, save }
}
