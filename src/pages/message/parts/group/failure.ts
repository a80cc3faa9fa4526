import { toRecord } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { errorText } from '@/utils/request'

/** The server's own words; `fallback` when it gave none or was not reached. */
export function showFailure(error: unknown, fallback: string) {
  const failure = toRecord(error)
  showToast(errorText(failure) || errorText(toRecord(failure.data), fallback))
}
