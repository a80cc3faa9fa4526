import { isBlank, toText, type MaybeId, type RouteQuery } from '@/domain/values'
import type { FormRecord } from './record'

interface Task extends FormRecord {
  /** "1" pick-up, "2" return. */
  type?: unknown
}

/** Where a form about this car or order keeps its draft. Before either is chosen it keeps none. */
export const draftKey = (name: string, subject: MaybeId) => (subject ? `${name}-${subject}` : undefined)

/**
 * Where the draft of a form may lie. The first key also names the order and the task that the route gives, which are
 * many for one car; the second does not, and holds what was begun from the car's own page.
 */
export function draftKeys(key: string | undefined, { orderId, type }: Task, route: RouteQuery): string[] {
  if (!key) return []
  const order = route.order_id && !key.endsWith(`-${orderId}`) && orderId
  return [...new Set([[key, order, route.type && type].filter(Boolean).join('-'), key])]
}

/** A draft that names no order takes the form's. */
export const isForSameTask = (draft: Task, form: Task) =>
  (['orderId', 'type'] as const).every(
    (field) => isBlank(draft[field]) || isBlank(form[field]) || toText(draft[field]) === toText(form[field]),
  )

const subjectFields = ['carId', 'carNumber', 'orderId'] as const

/** What the form is about, by its route or by choice. It holds over a draft. */
export const subjectOf = (form: FormRecord): Partial<FormRecord> =>
  Object.fromEntries(
    subjectFields.filter((field) => !isBlank(form[field])).map((field) => [field, form[field]]),
  )

const places = ['parkingAddress', 'pickUpLocation', 'returnLocation', 'latitude', 'longitude']
const untyped: string[] = [...subjectFields, ...places]

/** The form without its subject and the place that it finds by itself, to tell whether anything was filled in. */
export const filledIn = (form: object) =>
  JSON.stringify(form, (name, value: unknown) =>
    untyped.includes(name) || isBlank(value) ? undefined : value,
  )
