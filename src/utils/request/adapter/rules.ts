import { cloneData } from '@/domain/values'
import { percentDecode } from '@/platform/percentEncoding'
import { success } from '../emptyAnswers'
import type { ReplyShape } from '../types'

interface Rewrite {
  path: string
  params?: Record<string, string>
  shape?: ReplyShape
}

/** A retired path: the reply is made up here and nothing is sent. */
interface Retirement {
  localAnswer: object
}

export type Adaptation = Rewrite | Retirement

export interface Rule {
  /** An exact path, or one whose last segment is "*". */
  from: string
  /** Every method when absent. */
  method?: string
  /** Gets the segment under the "*", still encoded. */
  to: (segment: string) => Adaptation
}

export const moved = (path: string, shape?: ReplyShape) => (): Adaptation => ({ path, shape })

export const keepingSegment =
  (base: string) =>
  (segment: string): Adaptation => ({ path: `${base}/${segment}` })

/** The query is encoded when the call is sent, so the segment must not arrive there encoded. */
export const segmentAsId =
  (path: string) =>
  (segment: string): Adaptation => ({ path, params: { id: percentDecode(segment) } })

/** Each call gets its own copy, for callers change what they are given. */
export const answered = (data: unknown) => (): Adaptation => ({ localAnswer: cloneData(success(data)) })

export function applyFirstRule(rules: readonly Rule[], path: string, method: string): Adaptation | undefined {
  const segment = path.slice(path.lastIndexOf('/') + 1)
  const pattern = segment && `${path.slice(0, -segment.length)}*`
  const rule = rules.find(
    ({ from, method: only = method }) => only === method && (from === path || from === pattern),
  )
  return rule?.to(segment)
}
