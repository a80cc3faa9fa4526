import { toRecord } from '@/domain/values'

/**
 * Answers a question that empties other fields; whoever changes the answer back has them again. `fieldsOf` gives the
 * answer with all that follows from it.
 */
export function useAnswer<Form extends object>(form: Form, fieldsOf: (answer: number) => Partial<Form>) {
  let replaced = {}

  return (answer: number) => {
    const fields = fieldsOf(answer)
    const before = Object.keys(fields).map((name) => [name, toRecord(form)[name]])
    Object.assign(form, replaced, fields)
    replaced = Object.fromEntries(before)
  }
}
