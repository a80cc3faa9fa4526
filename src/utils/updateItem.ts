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

let calls = 0
/** For each record, the latest call that has been answered. */
const answered = new Map<string, number>()

/** Hands on a call and tells the lists what its answer says, unless a later call has been answered before it. */
export async function tellLists<Reply>(
  kind: string,
  call: Promise<Reply>,
  read: (reply: Reply) => Omit<UpdateItem, 'kind'> | null,
): Promise<Reply> {
  const turn = ++calls
  const reply = await call
  const news = read(reply)
  if (!news) return reply
  if (news.id != null) {
    const key = `${kind}/${toText(news.id)}`
    if (turn < (answered.get(key) ?? 0)) return reply
    answered.set(key, turn)
  }
  bus.emit('updateItem', { kind, ...news })
  return reply
}
