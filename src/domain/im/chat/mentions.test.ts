/*
 * Pins down who may be mentioned, how drafts exclude each other, and how the text around a
 * trailing "@" is completed or cut. The tests share two people and a member list in which user 1,
 * the one looking, takes the role under test. People are compared by display names joined with
 * commas, so their order counts too.
 */
import { expect, test } from 'vitest'
import * as rules from './mentions'

const lily = { userId: 2, userName: 'Lily', memberType: 1 }
const ming = { userId: 3, userName: 'Ming', memberType: 2 }
const members = (role: number) => [{ userId: 1, role }, lily, { ...ming, deptName: 'Narita' }]
const names = (people: rules.MentionCandidate[]) => people.map(rules.getMentionDisplayName).join()

test('only who runs the group or the system may mention everybody, and nobody themselves', () => {
  const offered = (role: number, isAdmin = false) =>
    names(rules.getMentionCandidates(members(role), '1', isAdmin))
  expect(offered(0)).toBe('Lily,Ming')
  // The three answers collapse into one set entry if they are equal, which checks both roles and
  // the system flag at once.
  expect(new Set([offered(1), offered(2), offered(0, true)])).toEqual(new Set(['全体人员,Lily,Ming']))
  expect(names(rules.filterMentionCandidates(members(0), ' NARI '))).toBe('Ming')
})

test('everybody and somebody exclude each other, in the ticks and in what is sent', () => {
  // With no members the list holds just the entry for everybody, so the default is not used.
  const [all = lily] = rules.getMentionCandidates([], 1, true)
  const tick = (...people: rules.MentionCandidate[]) => people.reduce(rules.toggleMention, [])
  expect([tick(lily, ming, all), tick(all, ming), tick(ming, lily, ming)].map(names)).toEqual([
    '全体人员',
    'Ming',
    'Lily',
  ])

  const reply = { messageId: 9, senderId: null, senderName: 'Ken', type: 'text' as const, preview: 'hi' }
  expect(rules.buildTextExtraData(tick(all), reply)).toEqual({ mentionAll: true, reply })
  expect(rules.buildTextExtraData(tick(lily), null)).toEqual({ mentions: [lily] })
  expect(rules.buildTextExtraData([], null)).toBeNull()
})

// The name "$&" would turn into the matched text if it were passed on as a plain replacement
// string.
test.each([
  ['hi @li', 'li', 'hi @Lily @$& '],
  ['a@', '', 'a@Lily @$& '],
  ['hi @li ', undefined, 'hi @li @Lily @$& '],
  ['hi', undefined, 'hi @Lily @$& '],
])('%j asks for %j', (text, query, completed) => {
  expect(rules.extractMentionQuery(text)).toBe(query)
  expect(rules.replaceTrailingMention(text, ['Lily', '', '$&'])).toBe(completed)
})

test.each([
  ['hi @Lily @Ming ', 'hi @Lily @Ming', { text: 'hi @Lily ', mention: ming }],
  ['@Lily', '@Lil', { text: '', mention: lily }],
  ['@Lily x', '@Lily ', undefined],
  ['hi @Lily ', 'h @Lily ', undefined],
])('from %j to %j', (before, after, deleted) => {
  expect(rules.resolveDeletedMention(before, after, [lily, ming])).toEqual(deleted)
})
