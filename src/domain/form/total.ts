import { isBlank, toNumber } from '@/domain/values'

/** The total of a form, which it holds in `field`. That of a `filed` record stands until the sum of its parts changes. */
export const totalOf =
  <Form extends object>(field: keyof Form, sum: (form: Form) => number) =>
  (form: Form, filed?: Form | null): number => {
    const total = sum(form)
    return filed && !isBlank(filed[field]) && sum(filed) === total ? toNumber(filed[field]) : total
  }
