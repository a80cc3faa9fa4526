import { computed, ref } from 'vue'
import { firstFailure, type FieldChecks } from '@/domain/checks'
import { usePage } from '@/platform/pages'

/** The messages appear at the first `validate` and from then on follow the typing. */
export function useFieldChecks<Form extends object>(checks: FieldChecks<Form>, form: () => Form) {
  const { scrollToAnchor } = usePage()
  const isShown = ref(false)

  const errors = computed(() => {
    const texts: { [Field in keyof Form]?: string } = {}
    if (isShown.value)
      for (const field in checks) texts[field] = firstFailure(checks[field] ?? [], form())?.text
    return texts
  })

  function validate() {
    isShown.value = true
    const [failed] = Object.entries(errors.value).find(([, text]) => text) ?? []
    if (failed) scrollToAnchor(failed)
    return !failed
  }

  return { errors, validate }
}
