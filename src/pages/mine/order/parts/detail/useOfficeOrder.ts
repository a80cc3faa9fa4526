import { ref } from 'vue'
import { delAdminOrder, getOrderDetail } from '@/api/order'
import { useBusy } from '@/composables/useBusy'
import { onSeenAgain } from '@/composables/onSeenAgain'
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
import { can, guard } from '@/utils/permission'
import type { CallOptions } from '@/utils/request'
import { leavePage } from '@/utils/tab'
import { changes, stateAndPrice, type ChangeType } from './changes'

/** One order and the office's changes to it. A failed call has been told of by the request function. */
export function useOfficeOrder() {
  const { query, isVisible } = usePage()
  const read = async (options?: CallOptions) => (await getOrderDetail(query.id, options)).data
  const { record: detail, state, load: getDetail, readAgain } = useRecordLoad(read)

  /** The sheet edits a copy, so that what is abandoned there neither shows nor goes out later. */
  const draft = ref<RentalOrder | null>(null)
  /** What is being entered for each kind of change, and the order under it. The back key keeps it. */
  const edits = new Map<ChangeType, { opened: RentalOrder; mine: RentalOrder }>()
  const openPopupType = ref<ChangeType>('orderEdit')
  const popupOpen = ref(false)
  const findFailure = useFirstFailure()
  const { busy, run } = useBusy()

  function openPopup(type: ChangeType) {
    if (!guard('order.operate') || !detail.value) return
    const order = detail.value
    // What was entered before is laid over the order as it stands now, and gives way to what somebody else has changed.
    const { record, moved } = mergeStep(edits.get(type) ?? { opened: order }, order)
    if (moved.length > 0) showToast(tr('记录已有变化，未提交。请核对最新内容后再操作'))
    draft.value = { ...cloneData(record), ...changes[type].preset?.(record) }
    edits.set(type, { opened: order, mine: draft.value })
    openPopupType.value = type
    popupOpen.value = true
  }

  function endEdit() {
    popupOpen.value = false
    edits.delete(openPopupType.value)
  }

  async function submit() {
    const entered = edits.get(openPopupType.value)
    if (!guard('order.operate') || !entered || !popupOpen.value) return
    const { send, action, checks = [], restsOn } = changes[openPopupType.value]
    const failure = findFailure(checks, () => entered.mine, entered.opened)
    if (failure) return showToast(failure.text, { mask: true })
    const trace = { page: tr('App订单详情'), action: action() }
    const sent = await attempt(checkEdit(read, { ...entered, restsOn }, (order) => send(order, { trace })))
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
  onSeenAgain((mayShow) => readAgain(mayShow, can(['order.operate', 'order.remove']) ? stateAndPrice : []))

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
