import { isEmpty, toText } from '@/domain/values'

type Rule = (value: string, asked: string[]) => boolean

const isOneOf: Rule = (value, asked) => asked.includes(value)
const isFrom: Rule = (time, [day = '']) => time.slice(0, 10) >= day
const isUntil: Rule = (time, [day = '']) => time.slice(0, 10) <= day

/** The filters that do not simply name a field and its value. */
const rules: Record<string, [field: string, meets: Rule]> = {
  statuses: ['status', isOneOf],
  getStoreIds: ['getAddressId', isOneOf],
  returnStoreIds: ['returnAddressId', isOneOf],
  getStartTime: ['startTime', isFrom],
  getEndTime: ['startTime', isUntil],
  returnStartTime: ['endTime', isFrom],
  returnEndTime: ['endTime', isUntil],
}

/**
 * Whether a change took a record out of what its list was asked for. The server filters by rules of its own, so a
 * filter that the record did not meet before, as far as we can tell, is not held against it.
 */
export const leavesQuery = (query: object, before: object, after: object) =>
  Object.entries(query).some(([name, asked]) => {
    if (isEmpty(asked)) return false
    const [field, meets] = rules[name] ?? [name, isOneOf]
    const passes = (record: object) => meets(toText(Reflect.get(record, field)), [asked].flat().map(toText))
    return passes(before) && !passes(after)
  })
