import { onScopeDispose } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { firstFailure, type Check } from '@/domain/checks'
import { isRecord } from '@/domain/values'
import { t } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { errorText } from '@/utils/request'

export interface SubmitOptions<Form> {
  /** Runs before the checks. */
  prepare?: (form: Form) => void
  /** A function can pick the checks by the form, or close over what else the page holds. */
  checks?: readonly Check<Form>[] | ((form: Form) => readonly Check<Form>[])
  /** A last question after the checks. */
  confirm?: (form: Form) => boolean | Promise<boolean>
  onFailed?: (error: unknown) => void
}

interface SubmitSteps {
  isAllowed: () => boolean
  send: () => Promise<void>
  afterSend: () => unknown
}

/** The way from a tap to the server: rights, checks, one request at a time. */
export function useSubmit<Form>(form: Form, options: SubmitOptions<Form>, steps: SubmitSteps) {
  const { prepare, checks = [], confirm, onFailed } = options
  const page = usePage()
  const { busy, run } = useBusy()
  const fieldChecks = new Set<Check<Form>>()

  function addCheck(check: Check<Form>) {
    fieldChecks.add(check)
    onScopeDispose(() => fieldChecks.delete(check))
  }

  function passesChecks() {
    const pageChecks = typeof checks === 'function' ? checks(form) : checks
    const failure = firstFailure([...fieldChecks, ...pageChecks], form)
    if (!failure) return true
    if (failure.anchor) page.scrollToAnchor(failure.anchor)
    showToast(failure.text, { mask: true })
    return false
  }

  async function submit() {
    if (!steps.isAllowed()) return
    prepare?.(form)
    if (!passesChecks() || (confirm && !(await confirm(form)))) return
    try {
      await withLoading(t('tip_message.submit'), steps.send)
    } catch (error) {
      // The request function has shown why, unless it was a missing right. The input stays for another try.
      if (isRecord(error) && error.code === 403) showToast(errorText(error), { mask: true })
      console.warn('[form] saving the form failed', error)
      onFailed?.(error)
      return
    }
    await steps.afterSend()
  }

  return { submitting: busy, submit: () => run(submit), addCheck }
}
