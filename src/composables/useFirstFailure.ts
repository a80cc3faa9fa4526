import { firstFailure, type Check } from '@/domain/checks'
import { keepToastOff } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** Gives the first check that the form fails, for a toast. Its field comes into view, marked until it passes. */
export function useFirstFailure() {
  const { askFor } = usePage()

  async function show(anchor: string, isMissing: () => boolean) {
    const field = await askFor(anchor, isMissing)
    if (field) keepToastOff(field)
  }

  return function findFailure<Form>(checks: readonly Check<Form>[], form: () => Form, filed?: Form | null) {
    const failure = firstFailure(checks, form(), filed)
    if (failure?.anchor) void show(failure.anchor, () => failure.fails(form(), filed))
    return failure
  }
}
