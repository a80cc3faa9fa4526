import { ref } from 'vue'
import { delAdminOrder, getOrderDetail } from '@/api/order'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { useRecordLoad } from '@/composables/useRecordLoad'
import { mergeStep } from '@/domain/merge'
import type { RentalOrder } from '@/domain/order/record'
import { cloneData } from '@/domain/values'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { onLoad, usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { confirmHere } from '@/utils/confirmHere'
import { guard } from '@/utils/permission'
import { leavePage } from '@/utils/tab'
import { changes, stateAndPrice, type ChangeType } from './changes'

/** One order and the office's changes to it. A failed call has been told of by the request function. */
export function useOfficeOrder() {
  const { query, isVisible } = usePage()
  const read = async () => (await getOrderDetail(query.id)).data
  const { record: detail, state, load: getDetail } = useRecordLoad(read)

  /** The sheet edits a copy, so that what is abandoned there neither shows nor goes out later. */
  const draft = ref<RentalOrder | null>(null)
  let opened: RentalOrder | null = null
  const openPopupType = ref<ChangeType>('orderEdit')
  const popupOpen = ref(false)
  const findFailure = useFirstFailure()
  const { busy, run } = useBusy()

  function openPopup(type: ChangeType) {
    if (!guard('order.operate') || !detail.value) return
    const order = detail.value
    // What was entered before the back key closed the sheet is laid over the order as it stands now.
    const entered = opened && type === openPopupType.value ? draft.value : null
    const { record } = mergeStep({ opened: opened ?? order, mine: entered ?? order }, order)
    opened = order
    draft.value = { ...cloneData(record), ...changes[type].preset?.(record) }
    openPopupType.value = type
    popupOpen.value = true
  }

  function endEdit() {
    popupOpen.value = false
    opened = null
  }

  async function submit() {
    const edited = draft.value
    if (!guard('order.operate') || !opened || !edited || !popupOpen.value) return
    const { send, action, checks = [], restsOn } = changes[openPopupType.value]
    const failure = findFailure(checks, () => edited, opened)
    if (failure) return showToast(failure.text, { mask: true })
    const trace = { page: tr('App订单详情'), action: action() }
    const edit = { opened, mine: edited, restsOn }
    const sent = await attempt(checkEdit(read, edit, (checked) => send(checked, { trace })))
    if (sent.value?.msg) showToast(sent.value.msg, { mask: true })
    // A failed change stays in its sheet. The order is read again all the same: only the reply may have been lost.
    if (sent.ok) endEdit()
    void getDetail()
  }

  async function delOrder(order: RentalOrder) {
    if (!guard('order.remove')) return
    const question = { title: tr('提示'), content: tr('是否确认删除？') }
    if (!(await confirmHere({ ...question, confirmColor: 'var(--color-danger)' }))) return
    const remove = () => checkEdit(read, { opened: order, restsOn: stateAndPrice }, delAdminOrder)
    if (!(await attempt(withLoading(tr('处理中...'), remove))).ok) return void getDetail()
    showToast(tr('删除成功'), { mask: true })
    if (isVisible.value) void leavePage()
  }

  onLoad(getDetail)

  return {
    detail,
    state,
    draft,
    openPopupType,
    popupOpen,
    busy,
    getDetail,
    openPopup,
    endEdit,
    confirmEditOrder: () => run(submit),
    delOrder,
  }
}
