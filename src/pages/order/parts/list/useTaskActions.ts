import { ref, shallowRef } from 'vue'
import type { TaskAction } from '@/domain/order/buttons'
import { isPickUp, type RentalOrder } from '@/domain/order/record'
import { buildRoute } from '@/platform/pages'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'
import type { Tasks } from './useTasks'

/** What a card's buttons do: open the handover form, or the dialog of their action. */
export function useTaskActions(tasks: Tasks) {
  const openDialog = ref<TaskAction | null>(null)
  /** The task the dialogs are about. It outlasts them, so that a closing dialog keeps its text. */
  const subject = shallowRef<RentalOrder>()

  function openHandover(task: RentalOrder) {
    const form = isPickUp(task) ? '/pages/form/get_car/save' : '/pages/form/return_car/save'
    const query = { order_id: task.orderId, order_index: tasks.indexOf(task), order_type: task.orderType }
    void tab.navigateTo(buildRoute(form, query))
  }

  function startAction(action: TaskAction, task: RentalOrder) {
    if (!guard('order.operate')) return
    if (action === 'handover') return openHandover(task)
    tasks.noteSeen(task)
    subject.value = task
    openDialog.value = action
  }

  return { openDialog, subject, startAction }
}
