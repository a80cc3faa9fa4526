import type { Check } from '@/domain/checks'
import { toRecord } from '@/domain/values'
import { tr } from '@/locales'
import type { ImConversation, ImConversationRow } from '../conversation'
import { numberOf, textOf } from '../wire'

export const LONGEST_GROUP_NAME = 20

/** What group management shows of a conversation. */
export type GroupDetail = Pick<
  ImConversation,
  | 'name'
  | 'avatar'
  | 'isMuted'
  | 'isMarked'
  | 'isFolded'
  | 'customerTag'
  | 'customerTagName'
  | 'customerTagCode'
>

export interface CustomerTagOption {
  value: number
  text: string
  code: string
}

/** The fields of a tag, or of none. */
export const customerTagFields = (option?: CustomerTagOption) => ({
  customerTag: option?.value ?? null,
  customerTagName: option?.text ?? '',
  customerTagCode: option?.code ?? '',
})

export const blankGroupDetail = (name: string): GroupDetail => ({
  name,
  avatar: '',
  isMuted: false,
  isMarked: false,
  isFolded: false,
  ...customerTagFields(),
})

const trimmed = (value: unknown) => textOf(value).trim()

const flag = (value: unknown) => value === 1 || value === true

/** An empty name and a setting that the row leaves out stay as they were. */
export const groupDetailFields = (row: ImConversationRow): Partial<GroupDetail> => ({
  ...(textOf(row.conversationName) && { name: textOf(row.conversationName) }),
  ...(row.isMuted !== undefined && { isMuted: flag(row.isMuted) }),
  ...(row.isMarked !== undefined && { isMarked: flag(row.isMarked) }),
  ...(row.isFolded !== undefined && { isFolded: flag(row.isFolded) }),
  avatar: textOf(row.conversationAvatar),
  customerTag: trimmed(row.customerTag) ? numberOf(row.customerTag) : null,
  customerTagName: trimmed(row.customerTagName),
  customerTagCode: trimmed(row.customerTagCode),
})

/** Null for a row without a numeric id. */
export function formatGroupTagOption(row: unknown): CustomerTagOption | null {
  const { id, tagName, tagCode } = toRecord(row)
  const value = Number(trimmed(id) || Number.NaN)
  if (!Number.isFinite(value)) return null
  return { value, text: trimmed(tagName) || tr('标签') + value, code: trimmed(tagCode) }
}

/** The group's tag as the server's options word it now; one that is no longer offered keeps its stored wording. */
export const shownCustomerTag = (detail: GroupDetail, options: readonly CustomerTagOption[]) =>
  options.find(({ value }) => value === detail.customerTag) ?? {
    text: detail.customerTagName,
    code: detail.customerTagCode,
  }

/** Expects a trimmed name. */
export const groupNameChecks: Check<string>[] = [
  { fails: (name) => !name, text: () => tr('群聊名称不能为空'), anchor: 'name' },
  {
    fails: (name) => name.length > LONGEST_GROUP_NAME,
    text: () => tr('群聊名称不能超过20个字'),
    anchor: 'name',
  },
]
