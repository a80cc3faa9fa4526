import { personName, type ImContact } from '../people'
import { textOf } from '../wire'

/** Whether the keyword's characters occur in the text in their order, next to each other or not. */
export function fuzzyMatch(text: string, keyword: string): boolean {
  const wanted = [...keyword.toLowerCase().replace(/\s/g, '')]
  let matched = 0
  for (const character of text.toLowerCase()) if (character === wanted[matched]) matched++
  return matched === wanted.length
}

export const filterSupportStaff = (staff: readonly ImContact[], keyword: string) =>
  staff.filter((one) =>
    [personName(one), one.deptName, one.userName].some((text) => fuzzyMatch(textOf(text), keyword)),
  )
