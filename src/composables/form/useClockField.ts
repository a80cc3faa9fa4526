import { useNowText } from '@/composables/useNowText'
import type { CreateApi } from './useCreateOnce'

/**
 * A new record's time that nobody has picked stays empty in the form, and so in its draft. The present time is shown in
 * its place, and what is shown is sent.
 */
export function useClockField<Form extends object>(
  form: Form,
  add: CreateApi<Form>['add'],
  field: keyof Form | undefined,
) {
  if (!field) return { add }
  const now = useNowText()
  return {
    async add(record: Form) {
      if (record[field]) return add(record)
      const time = { [field]: now.value }
      await add({ ...record, ...time })
      // It has been sent, and stands still on the page below the next one.
      Object.assign(form, time)
    },
    timeIn: (name?: string) => (name === field ? now.value : undefined),
  }
}
