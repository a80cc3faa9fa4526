import { computed, reactive } from 'vue'
import { pickUpFormApi } from '@/api/form/pickUpFormApi'
import { BACK_TO_ORDERS } from '@/composables/form/returnRoute'
import { useSaveForm } from '@/composables/form/useSaveForm'
import {
  getSettlementGapText,
  getSyncLatestReturnTimeSummary,
  hasLatestReturnTimeChanged,
} from '@/domain/handover/correction'
import { blankDraftNotes } from '@/domain/handover/draftNotes'
import { autoPaySplit } from '@/domain/handover/paySplit'
import { blankPickUp, buildPickUpUpdateBody, reopenPickUp } from '@/domain/handover/pickUp'
import { editPickUpChecks, repricedPickUpChecks } from '@/domain/handover/pickUpChecks'
import { isPricedPerDay } from '@/domain/handover/pricing'
import type { PickUpForm } from '@/domain/handover/types'
import { tr } from '@/locales'
import { showModal, showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { nowText } from '@/utils/clock'
import { useSeenTotal } from '../../handover/parts/useSeenTotal'
import { providePickUp } from './usePickUp'
import { useUnfiledDraft } from './useUnfiledDraft'

const payRules = autoPaySplit({ keepsCollected: true })

export function useEditPickUp() {
  const { query } = usePage()
  const user = useUserStore()
  const notes = reactive(blankDraftNotes())
  /** Tells of a synchronisation since the record was loaded. */
  let syncRemark = ''

  const { form, filed } = useSaveForm<PickUpForm>({
    api: {
      ...pickUpFormApi,
      async update(record) {
        await pickUpFormApi.update(record)
        dropDraft()
      },
    },
    idKey: 'get_car_id',
    editsOnly: true,
    blank: () => ({ ...blankPickUp(), nickName: user.nick, orderId: query.order_id }),
    overlay: true,
    onLoaded: loadRest,
    checks: () => (equipment.isAsFiled ? editPickUpChecks : repricedPickUpChecks),
    confirm: useSeenTotal(notes),
    payload: (edited, filed) =>
      buildPickUpUpdateBody(edited, {
        filed: filed ?? edited,
        isPriceAsFiled: equipment.isAsFiled,
        syncRemark,
      }),
    returnRoute: BACK_TO_ORDERS,
  })
  const { offerDraft, dropDraft } = useUnfiledDraft(form)
  const { equipment, orderDetail, fetchOrderDetail, fetchLookups } = providePickUp(form, notes)

  /**
   * The record opens with the amounts it was filed with, but the first change works all of them out anew. That takes
   * the order and the list of equipment, so without them the record cannot be edited.
   */
  async function loadRest(): Promise<void> {
    syncRemark = ''
    Object.assign(notes, blankDraftNotes())
    const realPickUpTime = form.realPickUpTime || form.pickUpTime || nowText()
    const record = reopenPickUp({ ...form, isNeedEtc: null, realPickUpTime })
    Object.assign(form, record)
    equipment.isAsFiled = true
    await fetchOrderDetail(() => record)
    if (!(await equipment.fetchCarEquipmentList())) throw new Error('The equipment list did not arrive')
    // Filed before its order had an end, it was charged for no day at all.
    const isUnpriced = !record.returnTime && record.pickUpDetails.some(isPricedPerDay)
    equipment.isAsFiled = !isUnpriced || !form.returnTime
    equipment.follow()
    void fetchLookups()
    void offerDraft()
  }

  async function syncLatestReturnTime() {
    const endTime = orderDetail.value?.endTime
    if (!endTime || !equipment.equipmentList) return
    if (!hasLatestReturnTimeChanged(form, endTime))
      return showToast(tr('当前已是最新订单还车时间'), { mask: true })
    const summary = getSyncLatestReturnTimeSummary(form, equipment.equipmentList, endTime)
    const buttons = { confirmText: tr('确认同步'), cancelText: tr('取消') }
    if (!(await showModal({ title: tr('同步并重算'), content: summary.question, ...buttons }))) return
    syncRemark = summary.remark
    const isDiscountKept = summary.changes.discountMoney === form.discountMoney
    showToast(isDiscountKept ? tr('已同步最新订单还车时间') : tr('申请金额不能超过总金额'), { mask: true })
    equipment.reprice(summary.changes)
  }

  const gapText = computed(() => getSettlementGapText(form, filed.value))

  return { form, payRules, gapText, syncLatestReturnTime }
}
