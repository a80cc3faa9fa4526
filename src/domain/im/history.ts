import { hasServerId, isPendingOwnMessage, type ImMessage } from './message'
import { acknowledged } from './receipts'
import { compareMessageIds } from './wire'

type Messages = readonly ImMessage[]

/** Gives the function that finds a message's counterpart in the list: by its client id, else by its id. */
function finderIn(messages: Messages) {
  const byId = new Map(messages.map((message) => [String(message.id), message]))
  const byClientId = new Map(messages.map((message) => [message.clientMsgId, message]))
  byId.delete('')
  byClientId.delete('')
  return ({ id, clientMsgId }: ImMessage) => byClientId.get(clientMsgId) ?? byId.get(String(id))
}

const greater = (one?: number, other?: number) => ((other ?? 0) > (one ?? 0) ? other : one)

/** The socket may have told of a reading or a recall that the page does not show yet. */
export function mergeLocalMessageState(page: Messages, current: Messages): ImMessage[] {
  const findLocal = finderIn(current)
  return page.map((message) => {
    const local = findLocal(message)
    if (!local) return message
    return {
      ...message,
      key: local.key,
      status: local.status === 'read' ? 'read' : message.status,
      readCount: greater(message.readCount, local.readCount),
      totalCount: greater(message.totalCount, local.totalCount),
      isRecalled: message.isRecalled || Boolean(local.isRecalled),
    }
  })
}

export function withOlderPage(page: Messages, current: Messages): ImMessage[] {
  const findLocal = finderIn(current)
  return [...page.filter((message) => !findLocal(message)), ...current]
}

/**
 * The newest page replaces the list, but for what it cannot know of: messages that came after it was
 * asked for (`before` is the list of that moment), and own ones that were still on their way then.
 */
export function withNewestPage(page: Messages, current: Messages, before: Messages): ImMessage[] {
  const findInPage = finderIn(page)
  const findBefore = finderIn(before)
  const kept = current.filter((message) => {
    const earlier = findBefore(message)
    return !findInPage(message) && (!earlier || isPendingOwnMessage(earlier))
  })
  return [...page, ...kept]
}

/** The server's order. What it has not taken yet stays behind the message that it was written after. */
export function inServerOrder(messages: Messages): Messages {
  const groups: ImMessage[][] = [[]]
  for (const message of messages) {
    if (hasServerId(message)) groups.push([message])
    else groups.at(-1)?.push(message)
  }
  const [first = [], ...others] = groups
  return [...first, ...others.sort(([one], [other]) => compareMessageIds(one?.id, other?.id) ?? 0).flat()]
}

/** Rows of the server that the list lacks. */
export function missingFrom(messages: Messages, rows: Messages): ImMessage[] {
  const findHeld = finderIn(messages)
  return rows.filter((row) => !findHeld(row))
}

/** Takes over what may have happened to a message since it came. Gives back the very message when nothing has. */
export function refreshRule(rows: Messages) {
  const findRow = finderIn(rows)
  return (message: ImMessage): ImMessage => {
    const row = findRow(message)
    if (!row) return message
    const { id: messageId, sendTimeMs } = row
    const held = isPendingOwnMessage(message) ? acknowledged(message, { messageId, sendTimeMs }) : message
    const news = {
      status: row.status === 'read' ? row.status : held.status,
      readCount: greater(held.readCount, row.readCount),
      isRecalled: row.isRecalled || held.isRecalled,
      // A share card says whether the share still runs.
      text: row.type === 'location_share' ? row.text : held.text,
    }
    const isSame = Object.entries(news).every(([name, value]) => held[name as keyof typeof news] === value)
    return isSame ? held : { ...held, ...news }
  }
}
