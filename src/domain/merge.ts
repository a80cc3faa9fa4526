import { isContent, isSame } from './sameContent'
import { toRecord } from './values'

/**
 * What belongs together, by the names that the server gives its fields. An edit of one and somebody else's of another
 * would make a sum of which nobody knows.
 */
const parts = {
  money: [
    /(money|price|percent|costs|fee|amount|payType)$/i,
    // The lines and payments that an amount is made of, what it is charged for, and who pays or is paid.
    /^((pay|payVoucher|pickUp|return|expense)Details|items)$/,
    /^((pickUp|return)Time|commissionType|is(FullOil|AddProject|Responsible))$/,
    /^(supplier|customer|account|reviewerUser)Id$/,
  ],
  /** Moved apart, a start and an end might trade places. */
  period: [/^(start|end)Time$/],
  /** A plate, and an order of that car. */
  car: [/^(car|order)(Id|Number)$/],
}

/** The part that a field belongs to; most are one by themselves. */
function partOf(field: string) {
  const part = Object.entries(parts).find(([, names]) => names.some((name) => name.test(field)))
  return part?.[0] ?? field
}

/** The parts in which one record differs from another. */
function changed(from: object, to: object) {
  const [before, after] = [toRecord(from), toRecord(to)]
  const fields = Object.keys({ ...before, ...after }).filter(isContent)
  return [...new Set(fields.filter((field) => !isSame(before[field], after[field])).map(partOf))]
}

/** What a user does to a stored record: he edits it, decides on it or deletes it. */
export interface Step<Item> {
  /** The record that he saw. */
  opened: Item
  /** The fields that he sends: a whole form, or only those that he sets. All others stay as they are by now. */
  mine?: Partial<Item>
  /** What his form would send if he had changed nothing, where that is not `opened` itself. */
  unchanged?: Item
  /**
   * The fields that must stand as he saw them, with all of their part, whether he changes them or not. A decision rests
   * on 'all' that was on screen, save what the server changes by itself.
   */
  restsOn?: readonly string[] | 'all'
}

interface Circumstances<Item> {
  /** What he has sent over the record before without an answer: each may have been stored. */
  tries?: readonly Item[]
  /** The record as it was a moment ago. */
  justBefore?: Item
}

/**
 * The parts that the server moves by itself, such as "3 minutes ago": in a record that nobody has stored since it was
 * opened, or from one moment to the next.
 */
function movingParts(opened: object, now: object, justBefore = opened) {
  const [openedAs, storedAs] = [opened, now].map((record) => toRecord(record).updateTime)
  if (openedAs && isSame(openedAs, storedAs)) return changed(opened, now)
  const movedBefore = changed(opened, justBefore)
  return changed(justBefore, now).filter((part) => movedBefore.includes(part))
}

/**
 * Lays a step over the record as the server has it `now`: what somebody else has changed since stays. `moved` names
 * the parts of that which the step changes too, or on which it rests: with one, it must not go out.
 */
export function mergeStep<Item extends object>(
  { opened, mine = {}, unchanged = opened, restsOn = [] }: Step<Item>,
  now: Item,
  { tries = [], justBefore }: Circumstances<Item> = {},
) {
  const sent = [unchanged, ...tries]
  // What he has put back after a try is an edit too.
  const entered = sent.flatMap((earlier) => changed(earlier, { ...earlier, ...mine }))
  // What has changed since he opened it may be a try of his that was stored without an answer. The rest is theirs.
  const theirs = changed(opened, now).filter((part) =>
    [...sent, { ...opened, ...mine }].every((known) => changed(known, now).includes(part)),
  )
  const ours = Object.entries(mine).filter(([field]) => isContent(field) && !theirs.includes(partOf(field)))

  const isDecision = restsOn === 'all'
  const fixed = ['id', ...entered, ...(isDecision ? ['status', 'money'] : restsOn).map(partOf)]
  const mayMove = isDecision ? movingParts(opened, now, justBefore) : theirs
  return {
    moved: theirs.filter((part) => fixed.includes(part) || !mayMove.includes(part)),
    record: { ...now, ...Object.fromEntries(ours) },
  }
}
