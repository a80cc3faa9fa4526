import { shallowReactive } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { attempt, type Outcome } from '@/utils/attempt'
import { isRefusal } from '@/utils/request'

export interface Lookup<Row> {
  /** Empty until they have arrived. */
  rows: Row[]
  state: 'loading' | 'ready' | 'failed'
  /** Failed because the user may not read them. */
  refused: boolean
  /** Asks again. A picker that is given the lookup does so itself when it opens after a failure. */
  retry(): Promise<void>
}

/** What a picker takes: its rows, or the lookup that fetches them. */
export type Rows<Row> = readonly Row[] | Lookup<Row>

export const lookupOf = <Row>(rows?: Rows<Row>) => (rows && 'state' in rows ? rows : undefined)

/** A plain list always has. */
export const hasArrived = (rows?: Rows<unknown>) => (lookupOf(rows)?.state ?? 'ready') === 'ready'

export const rowsOf = <Row>(rows: Rows<Row> = []): readonly Row[] => ('state' in rows ? rows.rows : rows)

interface Options {
  /** If not, nothing is asked for before `retry`. */
  enabled?: boolean
  /** For a page, which has words of its own for it. */
  onFailure?: (failure: Extract<Outcome<unknown>, { ok: false }>) => unknown
}

/** The rows of a picker or a page, asked for at once and waited for by nobody. A failed read keeps the last ones. */
export function useLookup<Row>(
  fetchRows: () => Promise<{ rows: Row[] }>,
  { enabled = true, onFailure }: Options = {},
) {
  const latest = useLatest()
  const lookup = shallowReactive<Lookup<Row>>({ rows: [], state: 'ready', refused: false, retry: load })

  async function load() {
    const isCurrent = latest.take()
    lookup.state = 'loading'
    const reply = await attempt(fetchRows())
    if (!isCurrent()) return
    if (reply.ok) lookup.rows = reply.value.rows
    lookup.state = reply.ok ? 'ready' : 'failed'
    lookup.refused = !reply.ok && isRefusal(reply.error)
    if (!reply.ok) onFailure?.(reply)
  }

  if (enabled) void load()
  return lookup
}
