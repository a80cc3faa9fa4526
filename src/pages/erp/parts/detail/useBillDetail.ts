import { CircleCheck, Undo2 } from '@lucide/vue'
import { computed, reactive } from 'vue'
import { useBusy } from '@/composables/useBusy'
import type { ErpFooterAction } from '@/domain/erp/display'
import {
  auditedContent,
  BillStatus,
  buildAuditFooterActions,
  resolveAuditStatusByAction,
} from '@/domain/erp/erpAudit'
import type { ErpBill } from '@/domain/erp/records'
import { ERP_PERMISSIONS } from '@/domain/permission/erp'
import { t, tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { confirmHere } from '@/utils/confirmHere'
import { hasErpPermi } from '@/utils/permission/erp'
import { isUnanswered } from '@/utils/request'
import { tab } from '@/utils/tab'
import { editRoute, mayUpdate, type BillKind } from '../resource'
import { useErpDetail, type DetailOptions } from './useErpDetail'

interface BillDetailOptions extends DetailOptions {
  /** Only a bill of the status "unaudited" can be edited. Otherwise any that has arrived and is not audited can. */
  editsOnlyUnaudited?: boolean
  /** What to know before approving the bill. */
  warningsOf?: (bill: ErpBill) => string[]
}

/** A bill's detail with its edit entry, its audit and the reversal of that, for `BillDetailPage`. */
export function useBillDetail(
  kind: BillKind,
  { editsOnlyUnaudited = false, warningsOf = () => [], ...options }: BillDetailOptions = {},
) {
  const { pageAuthorized, id, detail, isOpening, loadFailed, fetchDetail } = useErpDetail(kind, options)
  const { busy: statusUpdating, run } = useBusy()
  const { scrollToTop } = usePage()

  const isEditable = (bill: ErpBill) =>
    editsOnlyUnaudited
      ? Number(bill.status) === BillStatus.unaudited
      : !!bill.id && Number(bill.status) !== BillStatus.audited

  /** The same object until the bill has been read again, as `checkEdit` needs it. */
  const content = computed(() => auditedContent(detail.value))
  const canAudit = computed(() => hasErpPermi(ERP_PERMISSIONS[`${kind.rights}Audit`]))
  const canEdit = computed(() => mayUpdate(kind) && isEditable(detail.value))
  // By the bill's own id, which it lacks until it has arrived: nobody audits a bill unseen.
  const footerActions = computed(() =>
    canAudit.value ? buildAuditFooterActions(detail.value.id, detail.value.status, statusUpdating.value) : [],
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
    const opened = content.value
    const question = approves
      ? { icon: CircleCheck, content: [...warningsOf(detail.value), kind.approveQuestion].join('\n') }
      : { icon: Undo2, content: kind.reverseQuestion }
    if (!(await confirmHere({ title: '状态确认', ...question }))) return

    await run(async () => {
      const readContent = async () => auditedContent((await kind.api.get(id)) ?? {})
      const audit = checkEdit(readContent, { opened, restsOn: 'all' }, (bill) =>
        kind.api.updateStatus(bill, nextStatus),
      )
      const changed = await attempt(audit)
      const sayDone = () => {
        showToast(approves ? t('erp.approved') : tr('已反审核'), { icon: 'success' })
        scrollToTop()
      }
      if (changed.ok) sayDone()
      else tellFailure(changed, '状态更新失败')
      // The button stays busy until the bill has been read again, since until then it has its old label.
      await fetchDetail()
      // Only the reply was lost.
      if (!changed.ok && isUnanswered(changed.error) && Number(detail.value.status) === nextStatus) sayDone()
    })
  }

  return reactive({
    pageAuthorized,
    bill: detail,
    isOpening,
    loadFailed,
    fetchDetail,
    canEdit,
    footerActions,
    handleToEdit,
    confirmAuditStatusChange,
  })
}

export type BillDetail = ReturnType<typeof useBillDetail>
