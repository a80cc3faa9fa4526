import {
  addConversationMembers,
  removeConversationMember,
  transferConversationOwner,
  updateConversationMemberRole,
} from '@/api/im'
import { isUserInGroup } from '@/domain/im/group/members'
import { memberActions, type MemberAction } from '@/domain/im/group/rights'
import { personName, Role, type ImContact, type ImMember } from '@/domain/im/people'
import { fillIn, tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { confirmHere } from '@/utils/confirmHere'
import { MANAGE_GROUP } from './useGroupPeople'
import type { Group } from './useGroupRecord'

const withName = (person: Parameters<typeof personName>[0], question: string) =>
  fillIn(question, { name: personName(person) })

interface Change {
  /** Why the user may not; false when they may. */
  refusal: string | false
  title?: string
  question: string
  send: () => Promise<unknown>
  successText: string
  failureText: string
  reload: () => Promise<unknown>
}

/** Nothing shows before the server has it: members and rights are read again after each change. */
async function confirmAndSend({ refusal, title = tr('提示'), question, send, reload, ...texts }: Change) {
  if (!guard(MANAGE_GROUP)) return
  if (refusal) return showToast(refusal)
  if (!(await confirmHere({ title, content: question }))) return
  const sent = await attempt(send())
  if (!sent.ok) return tellFailure(sent, texts.failureText, 'network')
  showToast(texts.successText, { icon: 'success' })
  await reload()
  bus.emit('im:conversation-list-refresh')
}

const allows = (group: Group, action: MemberAction, member: ImMember) =>
  memberActions(member, group.may, group.myUserId).includes(action)

async function reloadInTurn(group: Group) {
  await group.members.retry()
  await group.loadGroupManagePermission()
}

export const addMember = (group: Group, contact: ImContact) =>
  confirmAndSend({
    refusal: group.may.canInviteMembers
      ? isUserInGroup(group.members.rows, contact.userId) && tr('该成员已在群内')
      : tr('您没有权限添加群成员'),
    question: withName(contact, tr('确认将 {name} 添加到群聊？')),
    send: () => addConversationMembers(group.chatId, [contact.userId]),
    successText: tr('添加成功'),
    failureText: tr('添加成员失败'),
    reload: group.members.retry,
  })

export const removeMember = (group: Group, member: ImMember) =>
  confirmAndSend({
    refusal: !allows(group, 'remove', member) && tr('您没有权限移除此成员'),
    question: withName(member, tr('确认将 {name} 移出群聊？')),
    send: () => removeConversationMember(group.chatId, member.userId),
    successText: tr('移除成功'),
    failureText: tr('移除成员失败'),
    reload: () => reloadInTurn(group),
  })

export function updateMemberRole(group: Group, member: ImMember, role: 0 | 1) {
  const promotes = role === Role.admin
  return confirmAndSend({
    refusal: !allows(group, promotes ? 'setAdmin' : 'cancelAdmin', member) && tr('您没有权限执行此操作'),
    question: withName(
      member,
      promotes ? tr('确认将 {name} 设为管理员？') : tr('确认将 {name} 取消管理员？'),
    ),
    send: () => updateConversationMemberRole(group.chatId, member.userId, role),
    successText: tr('操作成功'),
    failureText: tr('操作失败'),
    reload: () => reloadInTurn(group),
  })
}

export const transferGroupOwner = (group: Group, member: ImMember) =>
  confirmAndSend({
    refusal: !allows(group, 'transferOwner', member) && tr('您没有权限转让群主'),
    title: tr('转让群主'),
    question: withName(member, tr('确认将群主转让给 {name}？转让后你将变为群管理员。')),
    send: () => transferConversationOwner(group.chatId, member.userId),
    successText: tr('转让成功'),
    failureText: tr('转让群主失败'),
    reload: () => Promise.all([group.members.retry(), group.loadGroupManagePermission()]),
  })
