import { shallowRef } from 'vue'

/** The rows of a picker, asked for at once and waited for by nobody. They stay empty when the call fails. */
export function useLookup<Row>(fetchRows: () => Promise<{ rows: Row[] }>, { enabled = true } = {}) {
  const rows = shallowRef<Row[]>([])
  if (enabled) {
    fetchRows().then(
      (reply) => (rows.value = reply.rows),
      // The request function has told the user.
      () => {},
    )
  }
  return rows
}
