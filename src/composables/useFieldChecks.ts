import { computed, ref } from 'vue'
import { firstFailure, type FieldChecks } from '@/domain/checks'

/** The messages appear at the first `validate` and from then on follow the typing. */
export function useFieldChecks<Form extends object>(checks: FieldChecks<Form>, form: () => Form) {
  const isShown = ref(false)

  const errors = computed(() => {
    const texts: { [Field in keyof Form]?: string } = {}
    if (isShown.value)
      for (const field in checks) texts[field] = firstFailure(checks[field] ?? [], form())?.text
    return texts
  })

  function validate() {
    isShown.value = true
    return !Object.values(errors.value).some(Boolean)
  }

  return { errors, validate }
}
