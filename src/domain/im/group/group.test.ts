/*
 * Checks the rules of group management on plain objects: who may do what to whom, how members and
 * invitees are listed, and how rows become details and tags. The rights cases run
 * groupCapabilities into memberActions, the same path that a permission record takes, so a failure
 * may lie in either.
 */
import { describe, expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import type { GroupManagePermission, ImMember } from '../people'
import {
  blankGroupDetail,
  formatGroupTagOption,
  groupDetailFields,
  groupNameChecks,
  shownCustomerTag,
} from './detail'
import { getMyGroupRoleText, inviteCandidates, memberNote, sortMembers } from './members'
import { groupCapabilities, memberActions } from './rights'

const ME = 1
/**
 * The rights to edit the name and to invite are left out, as no member action depends on them.
 */
const everything = {
  hasPermission: true,
  canManageMembers: true,
  canManageAdmins: true,
  canTransferOwner: true,
}

describe('what may be done to a member', () => {
  // An empty list joins to '', which is how the table writes "nothing allowed".
  const actions = (member: Partial<ImMember>, record: object = {}, mayManage = true) => {
    const may = groupCapabilities({ ...everything, ...record }, mayManage)
    return memberActions({ userId: 2, ...member }, may, ME).join()
  }

  // Removing an administrator takes two powers, canManageMembers and canManageAdmins, so without
  // the second only the transfer remains. A power may be any truthy value, but hasPermission must
  // be exactly true; a 1 there closes everything.
  it.each([
    ['a member', {}, {}, 'setAdmin,transferOwner,remove'],
    ['a member of type 0', { memberType: 0, role: 0 }, {}, 'setAdmin,transferOwner,remove'],
    ['an administrator', { role: 1 }, {}, 'cancelAdmin,transferOwner,remove'],
    ['the owner', { role: 2 }, {}, ''],
    ['a customer', { memberType: 2 }, {}, ''],
    ['oneself, by a text id', { userId: '1' }, {}, ''],
    ['a member, without power over administrators', {}, { canManageAdmins: false }, 'transferOwner,remove'],
    ['an administrator, without that power', { role: 1 }, { canManageAdmins: false }, 'transferOwner'],
    [
      'an administrator, with only that power',
      { role: 1 },
      { canManageMembers: 0, canTransferOwner: 0 },
      'cancelAdmin',
    ],
    ['a member, when a power is 1', {}, { canManageAdmins: 1 }, 'setAdmin,transferOwner,remove'],
    ['a member, when the permission is 1', {}, { hasPermission: 1 }, ''],
  ])('%s', (_case, member, record, expected) => expect(actions(member, record)).toBe(expected))

  it('is nothing without the permission action', () => expect(actions({}, {}, false)).toBe(''))
})

// The role outranks isSystemAdmin, and isOwner is not consulted at all.
it.each<[Partial<GroupManagePermission>, string]>([
  [{ role: 2, isSystemAdmin: true }, '群主'],
  [{ role: 1 }, '群管理员'],
  [{ isSystemAdmin: true }, '系统管理员'],
  [{ isOwner: true }, '群成员'],
])('names the own role of %o', (record, text) => expect(getMyGroupRoleText(record)).toBe(text))

it('lists members by role, then by name', () => {
  const members = [
    { userId: 1, nickName: 'Bo' },
    { userId: 2, userName: 'al', role: 0 },
    { userId: 3, nickName: 'Zed', role: 2 },
    { userId: 4, nickName: 'Yu', role: 1 },
    { userId: 5 },
  ]
  // Among those without a higher role, the nameless member comes first, then "al" before "Bo": a
  // plain comparison of character codes would put the capital first.
  expect(sortMembers(members).map(({ userId }) => userId)).toEqual([3, 4, 5, 2, 1])
})

// User 1 is the caller and user 2 a member by the text id '2', so both drop out though they match
// "ken". The keyword is trimmed, ignores case and may sit inside a phone number.
it.each([
  ['', [3, 4]],
  [' KEN ', [3]],
  ['1234', [4]],
  ['配車', [3]],
])('offers for "%s" those who are neither the user nor a member', (keyword, ids) => {
  const staff = [
    { userId: 1, nickName: 'Ken' },
    { userId: 2, nickName: 'Kenji' },
    { userId: 3, nickName: '田中', userName: 'ken3', deptName: '配車部' },
    { userId: 4, phonenumber: '09012345678' },
  ]
  const found = inviteCandidates(staff, { members: [{ userId: '2' }], myUserId: ME, keyword })
  expect(found.map(({ userId }) => userId)).toEqual(ids)
})

it('takes from a detail only the name and settings that it states', () => {
  const row = { conversationName: '', isMuted: true, isMarked: '1', customerTag: ' ', customerTagName: ' a ' }
  // The avatar and tag fields are written even when the row lacks them, unlike name and isFolded.
  // '1' counts as stated, but not as true.
  expect(groupDetailFields(row)).toEqual({
    isMuted: true,
    isMarked: false,
    avatar: '',
    customerTag: null,
    customerTagName: 'a',
    customerTagCode: '',
  })
})

it('offers tags with a numeric id, and shows one that is no longer offered as it was stored', () => {
  // An id of null must not turn into tag 0, which `Number('')` would give.
  const rows = [{ id: '7', tagCode: ' x ' }, { id: 'a' }, { id: null }, null]
  const options = rows.flatMap((row) => formatGroupTagOption(row) ?? [])
  expect(options).toEqual([{ value: 7, text: '标签7', code: 'x' }])
  // Tag 7 takes the current wording over the stored one; tag 8 has no option left and falls back
  // to it.
  const shown = (customerTag: number) =>
    shownCustomerTag({ ...blankGroupDetail(''), customerTag, customerTagName: '旧' }, options).text
  expect([shown(7), shown(8)]).toEqual(['标签7', '旧'])
})

it.each([
  [0, '群聊名称不能为空'],
  [20, undefined],
  [21, '群聊名称不能超过20个字'],
])('checks a name of %i characters', (length, text) =>
  expect(firstFailure(groupNameChecks, '群'.repeat(length))?.text).toBe(text),
)

it('never calls a customer staff', () => {
  const members = [{ deptName: '本部' }, {}, { memberType: 2 }]
  expect(members.map(memberNote)).toEqual(['本部', '员工', '客户'])
})
