import { toText, type MaybeId } from '@/domain/values'
import { bus } from '@/platform/bus'

/** What the server's answer to a call says of a record. Lists follow it, whatever page made the call. */
export interface UpdateItem {
  /** The kind of record, by the path of its calls. */
  kind: string
  /** Missing when only a reload can tell what has changed, as for a new record. */
  id?: MaybeId
  /** Its fields, as far as they are known; null once it is gone. */
  item?: object | null
}

declare module '@/platform/bus' {
  interface AppEvents {
    updateItem: UpdateItem
  }
}

type News = Omit<UpdateItem, 'kind'>

let turns = 0
/** For each record, the turn of what was told last. */
const told = new Map<string, number>()

/**
 * Hands on a call and tells the lists what its answer says. `news` is a function for a read, which counts only if
 * nothing newer is known by then: a later read, or a change that was answered since it began.
 */
export async function tellLists<Reply>(
  kind: string,
  call: Promise<Reply>,
  news: News | ((reply: Reply) => News | null),
): Promise<Reply> {
  const begun = ++turns
  const reply = await call
  const isRead = typeof news === 'function'
  const found = isRead ? news(reply) : news
  if (!found) return reply
  const key = `${kind}/${toText(found.id)}`
  const turn = isRead ? begun : ++turns
  if (turn < (told.get(key) ?? 0)) return reply
  told.set(key, turn)
  bus.emit('updateItem', { kind, ...found })
  return reply
}
