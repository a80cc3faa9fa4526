import { toRecord } from '@/domain/values'
import { showToast } from '@/platform/feedback'
import { errorText } from '@/utils/request'

/** Toasts the server's message, else `fallback`. Unlike `errorText` it skips a rejection that is a bare text. */
export function showFailure(error: unknown, fallback: string) {
  const failure = toRecord(error)
  showToast(errorText(failure) || errorText(toRecord(failure.data), fallback))
}
