import { computed, provide, ref, watch } from 'vue'
import { FormStatus, statusAfterEdit, type FormRecord } from '@/domain/form/record'
import { cloneData } from '@/domain/values'
import { buildRoute, onLoad, onShow, preloadPage, usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { checkEdit, type Checked } from '@/utils/checked'
import { canAccessPage, guardCurrentRoute, guardPage } from '@/utils/permission'
import { tab } from '@/utils/tab'
import { deleteMultipleFile } from '@/utils/upload'
import { announceEdit } from './recordEdited'
import { rememberReturnRoute, type ReturnRoute } from './returnRoute'
import { saveFormKey, type SaveFormState } from './saveFormContext'
import { useClockField } from './useClockField'
import { useCreateOnce, type CreateApi } from './useCreateOnce'
import { useDraft, type DraftOptions } from './useDraft'
import { useFormRecord, type FormRecordOptions } from './useFormRecord'
import { useSubmit, type SubmitOptions } from './useSubmit'

const SUCCESS_PAGE = '/pages/form/success'

export interface SaveFormOptions<Form> extends FormRecordOptions<Form>, SubmitOptions<Form> {
  /** Without `update`, a loaded record is filed as a new one. */
  api: FormRecordOptions<Form>['api'] &
    CreateApi<Form> & { update?: (record: Checked<Form>) => Promise<unknown> }
  draft?: DraftOptions<Form>
  /** What is sent, when that is not the form as it stands. It is never written back. `filed` is the record under edit. */
  payload?: (form: Form, filed: Form | null) => Form
  /** The time of a new record that follows the clock until somebody picks another. */
  clockField?: keyof Form
  /** The status an edit is sent with. */
  editStatus?: (loadedStatus: number | null | undefined, form: Form) => number | null | undefined
  returnRoute?: ReturnRoute
  /** Takes the place of opening the success page. */
  onSaved?: () => unknown
}

/** A page that files a new record or edits a stored one. `vy-save-form` draws its frame. */
export function useSaveForm<Form extends object>(options: SaveFormOptions<Form>) {
  const { api, payload, editStatus = statusAfterEdit, returnRoute, onSaved = openSuccessPage } = options
  const page = usePage()
  const user = useUserStore()
  const record = useFormRecord(options)
  const { form, filed } = record
  const clock = useClockField(form, api.add, options.clockField)
  const { create, wasFiled } = useCreateOnce({ ...api, add: clock.add }, () => filed.value)
  /** Finds out whether a draft has been filed after all. Whoever begins anew is told too. */
  let checkingDraft: Promise<unknown> | undefined
  const draft = useDraft(form, options.draft, showDraft, (left) => (checkingDraft = wasFiled(left)))
  /** What an edit that changes nothing would send. */
  let unchanged: Form | undefined
  let isOutdated = false
  const removedPhotos: { Key: string }[] = []
  const isSubmitted = ref(false)
  const isEdit = computed(() => record.needsRecord || filed.value !== null)
  const creates = () => !isEdit.value || !api.update
  // The navigation guard takes any route with an `id` for an edit. Where the page will create a record all the same,
  // the user needs the right to add one, which the rule of the bare path asks for.
  const isRefused = creates() && !canAccessPage(page.path)

  const state = computed<SaveFormState>(() => {
    if (isRefused) return 'refused'
    if (!record.hasLookup) return 'ready'
    if (record.state.value !== 'empty') return record.state.value
    return record.needsRecord ? 'failed' : 'ready'
  })

  function showDraft(saved: Form) {
    // Phones are shared: whoever sends the form is its filler.
    const filler = {
      ...('nickName' in form && { nickName: user.nick }),
      ...('operUserId' in form && { operUserId: user.userId }),
    }
    record.replace({ ...saved, ...filler })
    options.draft?.onRestored?.(form)
    checkingDraft = checkDraft(saved)
  }

  /** The app may have ended between its submit and the reply. */
  async function checkDraft(saved: Form) {
    // A page that opens the record of its order, if there is one, finds out by itself.
    const isLookedFor = record.hasLookup || options.draft?.isOfferedToRecord
    if (isLookedFor || !(await wasFiled(saved))) return
    isSubmitted.value = true
    draft.discard()
  }

  const undoesApproval = computed(() => {
    const { status }: FormRecord = filed.value ?? {}
    const isApproved = Number(status) === FormStatus.approved
    return isApproved && !creates() && Number(editStatus(status, form)) !== FormStatus.approved
  })

  const bodyOf = (filed: Form | null) => payload?.(form, filed) ?? form

  async function reload() {
    isOutdated = false
    if (record.hasLookup) await record.load()
    if (!filed.value) return
    unchanged = cloneData(bodyOf(filed.value))
  }

  function isAllowed() {
    if (isSubmitted.value || !guardCurrentRoute()) return false
    return (!creates() || guardPage(page.path)) && state.value === 'ready'
  }

  async function send() {
    const body = bodyOf(filed.value)
    if (filed.value && api.update) {
      const opened: Form & FormRecord = filed.value
      const mine = { ...body, status: editStatus(opened.status, form) }
      // To save a record as approved is to approve its amounts, so none may have moved unseen.
      const restsOn = Number(mine.status) === FormStatus.approved ? ['status', 'money'] : ['status']
      const edit = { opened, unchanged, mine, restsOn }
      const update = checkEdit(record.fetchRecord, edit, api.update)
      // The detail page below reads the record again, also after a failure: only the reply may have been lost.
      await update.finally(() => announceEdit(opened.id))
      isOutdated = true
      if (removedPhotos.length > 0) await deleteMultipleFile({ key: removedPhotos.splice(0) })
    } else {
      await checkingDraft
      const isWhole = isSubmitted.value || (await create({ ...body }))
      isSubmitted.value = true
      if (isWhole || !options.draft?.isOfferedToRecord) draft.discard()
    }
    if (returnRoute) rememberReturnRoute(returnRoute)
  }

  function openSuccessPage() {
    return tab.navigateTo(buildRoute(SUCCESS_PAGE, isEdit.value ? { type: 'edit' } : {}))
  }

  function onPhotosChanged(removedKey?: string) {
    if (removedKey && isEdit.value) removedPhotos.push({ Key: removedKey })
  }

  const { submitting, submit, ...forFields } = useSubmit(form, options, {
    filed: () => filed.value,
    isAllowed,
    send,
    afterSend: onSaved,
  })

  // Only here: a restore at a later show would drop what arrived while the camera was open.
  onLoad(() => {
    if (!record.needsRecord && !isRefused) draft.restore()
    void reload()
    // A release or a lost connection must not keep from the user that the form has been filed.
    preloadPage(SUCCESS_PAGE)
  })
  // At once: what was loaded must not be written as a draft.
  watch(filed, draft.stop, { flush: 'sync' })
  // Whoever comes back to an edit that has been filed goes on from what the server made of it.
  onShow(() => void (isOutdated && reload()))

  provide(saveFormKey, {
    state,
    isEdit,
    isSubmitted,
    undoesApproval,
    submitting,
    submit,
    reload,
    onPhotosChanged,
    draft: draft.place,
    timeIn: (field) => (isEdit.value ? undefined : clock.timeIn?.(field)),
    ...forFields,
  })

  return {
    form,
    filed,
    state,
    isEdit,
    isSubmitted,
    whenDraftIsChecked: () => checkingDraft,
    /** What the page was opened with, whatever is picked on it later. */
    query: page.query,
    isCarFixed: !!page.query.car_id,
    submitting,
    submit,
  }
}
