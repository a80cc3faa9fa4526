import type { ImConversationRow } from '@/domain/im/conversation'
import type { GroupManagePermission, ImContact, ImMember } from '@/domain/im/people'
import type { Id, MaybeId } from '@/domain/values'
import { apiPath, http, orIfRefused } from '@/utils/request'
import { unlessOff } from './unlessOff'

export interface GroupTagOption {
  id: number
  tagName: string
  /** "group_premium", "group_normal", "group_low" or another. */
  tagCode: string
}

/** Rejects when refused: nobody is to be told that the firm has no staff. */
export const getContactList = () =>
  unlessOff({ data: [], rows: [], total: 0 }, () => http.page<ImContact>('/im/contacts'))

/** Without a conversation, `hasPermission` says whether the user may create groups. */
export const checkGroupManagePermission = (conversationId?: MaybeId) =>
  orIfRefused(
    http.record<Partial<GroupManagePermission>>('/im/permission/group-manage', {
      params: { conversationId },
    }),
    { data: null },
  )

export const createGroupConversationWithOrder = (
  conversationName: string,
  memberIds: Id[],
  orderId: string | null = null,
) =>
  http.record<ImConversationRow>('/im/conversations/group', {
    method: 'post',
    data: { conversationName, memberIds, orderId },
    bareKeys: ['conversationId'],
  })

export const updateConversationName = (cid: Id, conversationName: string) =>
  http.put(apiPath`/im/conversations/${cid}/name`, { conversationName })

export const getGroupTagOptions = () => http.page<GroupTagOption>('/im/group-tags/options')

/** Null clears the tag. */
export const updateConversationCustomerTag = (cid: Id, customerTag: number | null) =>
  http.put(apiPath`/im/conversations/${cid}/customer-tag`, { customerTag })

export const getConversationMembers = (cid: Id) =>
  http.page<ImMember>(apiPath`/im/conversations/${cid}/members`)

export const addConversationMembers = (cid: Id, userIds: Id[]) =>
  http.post(apiPath`/im/conversations/${cid}/members`, { userIds })

/** With the user's own id, they leave the group. */
export const removeConversationMember = (cid: Id, userId: Id) =>
  http.delete(apiPath`/im/conversations/${cid}/members/${userId}`)

/** 1 makes an administrator, 0 a plain member. */
export const updateConversationMemberRole = (cid: Id, userId: Id, role: 0 | 1) =>
  http.put(apiPath`/im/conversations/${cid}/members/${userId}/role`, { role })

export const transferConversationOwner = (cid: Id, userId: Id) =>
  http.put(apiPath`/im/conversations/${cid}/owner/${userId}`)
