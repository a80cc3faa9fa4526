/** The server answers HTTP 200 and tells success from failure by the body's `code`. */
export interface Envelope {
  code: number
  msg: string
  data: unknown
}

/** `beside` holds the fields that some replies carry next to `data`. */
export const ok = (data: unknown = true, beside: object = {}): Envelope => ({
  code: 0,
  msg: '',
  data,
  ...beside,
})

/** The page of `rows` that the query's `pageNo` and `pageSize` ask for. */
export function page(rows: unknown[], query: Record<string, string | undefined>, beside?: object) {
  const size = Number(query.pageSize) || 10
  const start = ((Number(query.pageNo) || 1) - 1) * size
  return ok({ list: rows.slice(start, start + size), total: rows.length }, beside)
}

export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message)
  }
}

/** Ends the call with a failure whose message the app shows. */
export function refuse(message: string, code = 400): never {
  throw new Refusal(message, code)
}
