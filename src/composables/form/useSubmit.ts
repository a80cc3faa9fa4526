import { until } from '@vueuse/core'
import { onScopeDispose } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { useLatest } from '@/composables/useLatest'
import { firstFailure, type Check } from '@/domain/checks'
import { t, tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { attempt, tellFailure } from '@/utils/attempt'

export interface SubmitOptions<Form> {
  /** Runs before the checks. */
  prepare?: (form: Form) => void
  /** A function can pick the checks by the form, or close over what else the page holds. */
  checks?: readonly Check<Form>[] | ((form: Form) => readonly Check<Form>[])
  /** A last question after the checks, which run again once it is answered. */
  confirm?: (form: Form) => boolean | Promise<boolean>
  onFailed?: (error: unknown) => void
}

interface SubmitSteps<Form> {
  /** The record under edit. */
  filed?: () => Form | null
  isAllowed: () => boolean
  send: () => Promise<unknown>
  afterSend: () => unknown
}

/** The way from a tap to the server: rights, checks, one request at a time. */
export function useSubmit<Form>(form: Form, options: SubmitOptions<Form>, steps: SubmitSteps<Form>) {
  const { prepare, checks = [], confirm, onFailed } = options
  const page = usePage()
  const { busy, run } = useBusy()
  const latest = useLatest()
  const findFailure = useFirstFailure()
  const fieldChecks = new Set<Check<Form>>()
  let search: Promise<unknown> | undefined
  const waitFor = (work: Promise<unknown>) => (search = work.finally(() => (search = undefined)))

  function addCheck(check: Check<Form>) {
    fieldChecks.add(check)
    onScopeDispose(() => fieldChecks.delete(check))
  }

  function passesChecks() {
    prepare?.(form)
    const pageChecks = typeof checks === 'function' ? checks(form) : checks
    const failure = findFailure([...pageChecks, ...fieldChecks], () => form, steps.filed?.())
    if (!failure) return true
    // What is missing may be on its way: the control of the empty field tells of its upload.
    const ofSameField = [...fieldChecks].filter(({ anchor }) => anchor === failure.anchor)
    showToast((firstFailure(ofSameField, form) ?? failure).text, { mask: true })
    return false
  }

  async function submit() {
    const isOpen = latest.take()
    if (!steps.isAllowed()) return
    const isFound = !search || (await withLoading(t('tip_message.submit'), async () => search))
    // Whoever has gone back meanwhile takes it for sent.
    if (!isOpen()) return showToast(tr('操作失败'))
    if (!isFound || !passesChecks()) return
    // Replies go on arriving behind a question.
    if (confirm && !((await confirm(form)) && isOpen() && passesChecks())) return
    const sent = await attempt(withLoading(t('tip_message.submit'), steps.send))
    if (!sent.ok) {
      tellFailure(sent, tr('操作失败'))
      return onFailed?.(sent.error)
    }
    // Whoever has gone elsewhere meanwhile is told, and not taken away from there.
    if (!isOpen() || !page.isVisible.value) showToast(tr('已提交'))
    if (!isOpen()) return
    await until(page.isVisible).toBe(true)
    await steps.afterSend()
  }

  return { submitting: busy, submit: () => run(submit), addCheck, waitFor }
}
