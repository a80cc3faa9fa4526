import { computed, provide, ref, shallowReactive, type InjectionKey } from 'vue'
import { pageCall } from '@/api/erp/billApi'
import { useErpOptions, type OptionCalls, type OptionLists } from '@/composables/erp/useErpOptions'
import { readsAsNumberKey } from '@/composables/form/numberSpelling'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { useIsOpen } from '@/composables/useIsOpen'
import { useLeaveLater } from '@/composables/useLeaveLater'
import type { Check } from '@/domain/checks'
import { readDecimal } from '@/domain/erp/decimal'
import type { ErpFooterAction } from '@/domain/erp/display'
import { BillStatus } from '@/domain/erp/erpAudit'
import { buildBillEditFooterActions } from '@/domain/erp/erpBillEdit'
import { normalizeErpId } from '@/domain/erp/erpId'
import type { Identified } from '@/domain/erp/records'
import { joinRows } from '@/domain/erp/rows'
import { isSame } from '@/domain/sameContent'
import { toArray, type Id } from '@/domain/values'
import { t, tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { guardErpAccess } from '@/utils/permission/erp'
import { isUnanswered, orIfRefused } from '@/utils/request'
import { leavePage, tab } from '@/utils/tab'
import { detailRoute, permissionTo, type ErpResource } from '../resource'

const LEAVE_AFTER_SAVE_MS = 300

/** The records whose creation was confirmed, by path and id. No other try has made them, however much they are alike. */
const answered = new Set<string>()

/** Whether a bill's time may follow the clock: it is new, and no try is on its way or may have been stored. */
export const isUnsentKey: InjectionKey<() => boolean> = Symbol('unsent')

interface EditOptions<Item, Form, Calls extends OptionCalls> {
  /** Gets an empty record for a new form. */
  toForm: (record: Partial<Item>, now: Date) => Form
  checks: (form: Form) => readonly Check<Form>[]
  /** Reads again what a sound form rests on. Gives a text when the user has to look at the form before it may go out. */
  refresh?: () => Promise<string | undefined>
  /** From the form alone, since a record is compared with what it was by this too. */
  toBody: (form: Form) => object
  optionCalls: Calls
  /** The record is asked for only after the option lists. */
  optionsFirst?: boolean
  /** Gives a new form its defaults, once the lists have arrived. */
  preselect?: (form: Form, options: OptionLists<Calls>) => void
  /** How long the refusal of an audited bill stands before the page goes back. */
  auditedPauseMs?: number
}

/** Creates a record, or changes the one of the route's id. The form is shallow: replace `items`, never change it. */
export function useErpEdit<
  Item extends Identified & { status?: unknown },
  Form extends object,
  Calls extends OptionCalls,
>(resource: ErpResource<Item>, setup: EditOptions<Item, Form, Calls>) {
  const { api, wording } = resource
  let id = normalizeErpId(usePage().query.id)
  const isCreate = id === null
  const texts = isCreate ? wording.create : wording.update
  const pageAuthorized = guardErpAccess(permissionTo(resource, isCreate ? 'Create' : 'Update'), texts.denied)

  const openedAt = new Date()
  const form: Form = shallowReactive(setup.toForm({}, openedAt))
  /** What an edit that changes nothing would send, and whether it still may. */
  const contentOf = (record: Partial<Item>) => ({
    ...setup.toBody(setup.toForm(record, openedAt)),
    isAudited: Number(record.status) === BillStatus.audited,
  })
  /** Undefined for a new record. */
  let opened: ReturnType<typeof contentOf> | undefined
  /** What was sent for a new record without an answer: each may have made one. */
  const unanswered: object[] = []
  const { options, loadOptions } = useErpOptions(setup.optionCalls)
  const findFailure = useFirstFailure()
  const { busy: saving, run } = useBusy()
  const leaveLater = useLeaveLater()
  const isOpen = useIsOpen()
  /** Only an editable form is sent: after a failed load it would overwrite the record with blanks. */
  const state = ref<'loading' | 'editable' | 'failed' | 'leaving'>(isCreate ? 'editable' : 'loading')

  provide(isUnsentKey, () => isCreate && !saving.value && unanswered.length === 0)
  provide(readsAsNumberKey, (text) => !Number.isNaN(readDecimal(text)))

  /** Undefined when there is no such record, or the user may not read it. */
  async function read() {
    const record = id === null ? null : await api.get(id)
    return record && Object.keys(record).length > 0 ? { ...record, id: record.id ?? id } : undefined
  }

  async function fetchDetail() {
    state.value = 'loading'
    const { value: record } = await attempt(read())
    if (!isOpen()) return
    const content = record && contentOf(record)
    const refusal = content
      ? content.isAudited && (wording.audited ?? tr('已审核单据不可编辑'))
      : wording.loadFailed
    if (refusal) showToast(refusal)
    if (!record) state.value = 'failed'
    else if (refusal) leaveLater(setup.auditedPauseMs ?? 0)
    else {
      opened = content
      Object.assign(form, setup.toForm(record, openedAt))
      state.value = 'editable'
    }
  }

  async function open() {
    const optionsLoaded = loadOptions()
    if (isCreate || setup.optionsFirst) await optionsLoaded
    if (isCreate) setup.preselect?.(form, options)
    else if (isOpen()) await fetchDetail()
  }

  /**
   * Looks among the newest records for one that an unanswered try has made. Resolves its id if it is `body` still; else
   * the form goes on as its edit.
   */
  async function findCreated(body: object) {
    if (opened || unanswered.length === 0) return null
    const newest = await orIfRefused(pageCall<Item>(api.root)({ pageNo: 1, pageSize: 5 }), null)
    const records = await Promise.all(toArray<Item>(newest?.list).map((row) => api.get(row.id ?? '')))
    for (const record of records) {
      // An edit of one that has been audited since is refused.
      const content = { ...contentOf(record ?? {}), isAudited: false }
      const saysTheSame = (sent: object) => isSame({ ...content, id: null, isAudited: null }, sent)
      if (!record?.id || answered.has(api.root + record.id) || !unanswered.some(saysTheSame)) continue
      if (saysTheSame(body)) return record.id
      ;[id, opened] = [record.id, content]
    }
    return null
  }

  /** Resolves the id of a new record, and null after an update. */
  async function send(body: object) {
    if (!opened) return api.create(body, { trace: texts.trace })
    const readContent = async () => {
      const record = await read()
      return record && contentOf(record)
    }
    const mine = { ...body, id, isAudited: false }
    await checkEdit(readContent, { opened, mine, restsOn: ['isAudited'] }, ({ isAudited: _, ...checked }) =>
      api.update(joinRows(checked), { trace: texts.trace }),
    )
    return isCreate ? id : null
  }

  async function leaveFor(newId: Id | null | undefined) {
    const opened = newId && (await tab.redirectTo(detailRoute(resource, newId)))
    // The detail is closed to someone who may write such records but not read them, and may fail to load.
    if (opened !== 'done') await leavePage()
  }

  const findFault = () => findFailure(setup.checks(form), () => form)?.text

  async function handleSave() {
    let body = setup.toBody(form)
    let saved = await attempt<Id | null>(findCreated(body))
    if (saved.ok && !saved.value) {
      // What was read again may fail the checks that passed before.
      const fault = findFault() ?? (await setup.refresh?.()) ?? findFault()
      if (fault) return showToast(fault)
      body = setup.toBody(form)
      saved = await attempt(send(body))
    }
    if (isCreate && !saved.ok && isUnanswered(saved.error)) {
      unanswered.push(body)
      return tellFailure(saved, tr('未收到答复，可能已创建，请在此重试'), 'all')
    }
    if (!saved.ok)
      return tellFailure(saved, isCreate ? tr('创建失败，请稍后再试') : tr('保存失败，请稍后再试'))

    state.value = 'leaving'
    answered.add(api.root + saved.value)
    showToast(isCreate ? tr('创建成功') : tr('保存成功'), { icon: 'success' })
    leaveLater(LEAVE_AFTER_SAVE_MS, () => leaveFor(saved.value))
  }

  function handleFooterAction({ key }: ErpFooterAction) {
    if (state.value === 'leaving') return
    if (key === 'cancel') void leavePage()
    else if (pageAuthorized && state.value === 'editable')
      void run(() => withLoading(t('tip_message.submit'), handleSave))
  }

  /** For `v-bind` on `vy-erp-bill-edit-shell`. */
  const shell = computed(() => ({
    title: texts.title,
    loading: pageAuthorized && state.value === 'loading',
    loadFailed: state.value === 'failed',
    footerActions: buildBillEditFooterActions(saving.value, {
      cancelLabel: texts.cancelLabel ?? (isCreate ? tr('返回列表') : tr('返回详情')),
      saveLabel: texts.saveLabel ?? tr('保存修改'),
      loading: state.value === 'loading',
      loadFailed: state.value === 'failed',
    }),
    onAction: handleFooterAction,
    onRetry: fetchDetail,
  }))

  if (pageAuthorized) void open()

  return { isCreate, form, options, shell }
}
