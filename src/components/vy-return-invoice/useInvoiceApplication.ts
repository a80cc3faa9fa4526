/*
 * Holds the state of the invoice application form and the two server journeys around it: opening,
 * which first needs a list of invoice items, and submitting, which checks the entry, looks for an
 * existing invoice and only then applies. Both journeys share one busy state and one way of
 * telling failures, and each action that opens, submits or changes the item rows first asks for
 * the permission.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import {
  applyReturnInvoice,
  getReturnInvoiceByReturnFormId,
  listEnabledInvoiceItemConfig,
} from '@/api/form/returnInvoiceApi'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import {
  blankInvoiceRow,
  buildApplication,
  invoiceChecks,
  type InvoiceItemConfig,
} from '@/domain/handover/formalInvoice'
import type { PermissionRule } from '@/domain/permission/rule'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'

interface Settings {
  returnFormId: Id
  initialRecipientName: string
  permission: PermissionRule
}

export function useInvoiceApplication(props: Settings, onApplied: () => void) {
  const show = ref(false)
  const itemOptions = shallowRef<InvoiceItemConfig[]>([])
  // A function, so that each reset gets a new row object and the name proposed at that moment.
  const blankForm = () => ({ recipientName: props.initialRecipientName, items: [blankInvoiceRow()] })
  const form = reactive(blankForm())
  const findFailure = useFirstFailure()
  const { busy, run } = useBusy()

  watch(
    () => props.initialRecipientName,
    (proposed, before) => {
      // A closed form follows the proposal while it still holds the former one; a blank name is
      // filled even while the form is open. With 佐藤 proposed before and 田中 in the form, 田中 stays.
      const isUntouched = !show.value && form.recipientName === before
      if (isUntouched || !form.recipientName.trim()) form.recipientName = proposed
    },
  )

  async function open() {
    if (!guard(props.permission)) return
    // Fetched until there is something to choose; an empty reply is not kept as final, so the next
    // opening asks again.
    if (itemOptions.value.length === 0) itemOptions.value = (await listEnabledInvoiceItemConfig()).data ?? []
    if (itemOptions.value.length === 0) return showToast(tr('请先在后台维护电子发票项目名称'), { mask: true })
    show.value = true
  }

  // Assigns into the same reactive object, because the template holds on to it.
  const reset = () => Object.assign(form, blankForm())

  async function apply() {
    if (!guard(props.permission)) return
    const entry = { ...form, returnFormId: props.returnFormId }
    const failure = findFailure(invoiceChecks(entry), () => entry)
    if (failure) return showToast(failure.text, { mask: true })
    // A colleague may have applied meanwhile, or the answer to our own application was lost.
    const { data: existing } = await getReturnInvoiceByReturnFormId(props.returnFormId)
    if (!existing) await applyReturnInvoice(buildApplication(entry))
    showToast(existing ? tr('当前不可新增电子发票') : tr('发票申请已提交'), { mask: true })
    show.value = false
    reset()
    // Also reached when an invoice already existed: nothing was sent, but the form closes and the
    // caller is notified all the same.
    onApplied()
  }

  const oneAtATime = (work: () => Promise<unknown>) => async () => {
    // A failure comes back as a result, so `open` and `apply` can simply throw.
    const done = await attempt(run(work))
    if (!done.ok) tellFailure(done, tr('操作失败'))
  }

  function addItem() {
    if (guard(props.permission)) form.items.push(blankInvoiceRow())
  }

  function removeItem(index: number) {
    if (guard(props.permission)) form.items.splice(index, 1)
  }

  return {
    show,
    form,
    itemOptions,
    busy,
    addItem,
    removeItem,
    reset,
    openModal: oneAtATime(open),
    submit: oneAtATime(apply),
  }
}
