import { toArray, toRecord, type Id } from '@/domain/values'

/** A user in a picker, under every spelling that the pickers ask for. */
export interface UserOption extends Record<string, unknown> {
  id: Id
  userId: Id
  nickName: string
  nickname: string
  label: string
  value: Id
}

function normalizeUserOption(source?: unknown): Record<string, unknown> {
  const user = toRecord(source)
  const userId = user.userId || user.id || user.user_id
  const nickName = user.nickName || user.nickname || user.name || user.userName || user.username || ''
  return {
    ...user,
    userId,
    nickName,
    id: user.id || userId,
    nickname: user.nickname || nickName,
    label: user.label || nickName,
    value: user.value || userId,
  }
}

const isPickable = (option: Record<string, unknown>): option is UserOption =>
  option.userId != null && option.nickName !== ''

const normalizeUserOptionList = (users: unknown): UserOption[] =>
  toArray(users).map(normalizeUserOption).filter(isPickable)

/** A copy of a reply whose `rows`, and the list in its `data`, hold options. Its `total` stays. */
export function normalizeUserOptionResponse<Reply extends { rows?: unknown; data?: unknown }>(reply: Reply) {
  const { rows: sentRows, data }: Partial<Reply> = reply ?? {}
  const page = toRecord(data)
  const listKey = ['list', 'records'].find((key) => Array.isArray(page[key]))
  const rows = normalizeUserOptionList(sentRows ?? (listKey ? page[listKey] : data))
  const dataWithPage = listKey ? { ...page, [listKey]: rows } : data
  const newData: unknown = Array.isArray(data) ? rows : dataWithPage
  const rest: Omit<Reply, 'rows' | 'data'> = reply
  return { ...rest, rows, data: newData }
}
