import { computed, reactive } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { ErpFooterAction } from '@/domain/erp/display'
import { BillStatus, buildAuditFooterActions, resolveAuditStatusByAction } from '@/domain/erp/erpAudit'
import type { ErpBill } from '@/domain/erp/records'
import { ERP_PERMISSIONS } from '@/domain/permission/erp'
import { tr } from '@/locales'
import { showModal, showToast } from '@/platform/feedback'
import { attempt } from '@/utils/attempt'
import { hasErpPermi } from '@/utils/permission/erp'
import { tab } from '@/utils/tab'
import { editRoute, mayUpdate, type BillKind } from '../resource'
import { useErpDetail, type DetailOptions } from './useErpDetail'

interface BillDetailOptions extends DetailOptions {
  /** Without it, any bill that has arrived and is not audited. */
  isEditable?: (bill: ErpBill) => boolean
}

const isNotAudited = (bill: ErpBill) => !!bill.id && Number(bill.status) !== BillStatus.audited

export const isUnaudited = (bill: ErpBill) => Number(bill.status) === BillStatus.unaudited

/** A bill's detail with its edit entry, its audit and the reversal of that, for `BillDetailPage`. */
export function useBillDetail(
  kind: BillKind,
  { isEditable = isNotAudited, ...options }: BillDetailOptions = {},
) {
  const { pageAuthorized, id, detail, isOpening, fetchDetail } = useErpDetail(kind, kind.api.get, options)
  const { busy: statusUpdating, run } = useBusy()

  const canAudit = computed(() => hasErpPermi(ERP_PERMISSIONS[`${kind.rights}Audit`]))
  const canEdit = computed(() => mayUpdate(kind) && isEditable(detail.value))
  const footerActions = computed(() =>
    canAudit.value ? buildAuditFooterActions(id, detail.value.status, statusUpdating.value) : [],
  )

  function handleToEdit() {
    if (canEdit.value) void tab.navigateTo(editRoute(kind, id))
    else showToast(tr('暂无编辑权限'))
  }

  async function confirmAuditStatusChange(action: ErpFooterAction) {
    const nextStatus = resolveAuditStatusByAction(action)
    if (!id || !nextStatus || statusUpdating.value) return
    if (!canAudit.value) return showToast(tr('暂无审核权限'))
    const approves = nextStatus === BillStatus.audited
    if (
      !(await showModal({
        title: '状态确认',
        content: approves ? kind.approveQuestion : kind.reverseQuestion,
      }))
    )
      return

    await run(async () => {
      const changed = await attempt(kind.api.updateStatus(id, nextStatus))
      if (!changed.ok) return showToast('状态更新失败')
      showToast(approves ? tr('已审核') : tr('已反审核'), { icon: 'success' })
      // Busy until then: the button still reads as it did before the change.
      await fetchDetail()
    })
  }

  return reactive({
    pageAuthorized,
    bill: detail,
    isOpening,
    canEdit,
    footerActions,
    handleToEdit,
    confirmAuditStatusChange,
  })
}

export type BillDetail = ReturnType<typeof useBillDetail>
