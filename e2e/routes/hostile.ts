import type { Query } from './table.ts'

/** Turns up as an element's attribute or a parameter's name only if a value broke out of its place. */
export const INJECTED = 'injected'
export const SCRIPT = `console.error('a script from the query ran')`

const markup = `"><img ${INJECTED} src="data:," onerror="${SCRIPT}">`
const breakOut = `../../elsewhere?${INJECTED}=1&${INJECTED}=1#`
const worst = `${breakOut}${markup}100%`
const values = ['', '..', '../', '100%', worst, `javascript:${SCRIPT}`]

/** Tried on pages that are not known to read a query. */
const commonNames = ['id', 'type', 'orderId', 'order_id', 'car_id', 'title', 'url']

const withAll = (names: string[], value: string) => Object.fromEntries(names.map((name) => [name, value]))

/** Every value in all places at once; then each place alone, as a page may stop at the first bad one. */
export function hostileQueries(valid: Query): Query[] {
  const names = Object.keys(valid)
  if (names.length === 0) return [withAll(commonNames, worst)]
  const alone = names.length > 1 ? names.map((name) => ({ ...valid, [name]: worst })) : []
  return [...values.map((value) => withAll(names, value)), ...alone]
}

/** As typed by hand: a "%" stays bare, which a strict decoder would throw at. */
export function addressOf(path: string, query: Query) {
  const pairs = Object.entries(query).map(
    ([name, value]) => `${name}=${encodeURIComponent(value).replaceAll('%25', '%')}`,
  )
  return pairs.length > 0 ? `${path}?${pairs.join('&')}` : path
}
