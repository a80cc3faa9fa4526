/*
 * Checks the grouping of contacts by letter and the search by shown name or role.
 */
import { expect, it } from 'vitest'
import { filterContacts, groupContacts } from './contacts'

it('groups by the romanised name, with "#" last and the directory order within', () => {
  // The index serves as the user id, so the expected ids are positions in this list.
  const contacts = ['9a', 'zu', undefined, 'Ay', '王', 'abe', ''].map((pinyin, userId) => ({
    userId,
    pinyin,
  }))
  const groups = groupContacts(contacts).map(
    (group) => group.letter + group.contacts.map((one) => one.userId),
  )
  expect(groups).toEqual(['A3,5', 'Z1', '#0,2,4,6'])
})

// " ken" misses "kenji", as the blank must match too; "hidden" is not found because the nickname
// is shown instead.
it.each([
  ['', [1, 2, 3]],
  ['KEN', [1, 2]],
  [' ken', [1]],
  ['driver', [3]],
  ['hidden', []],
])('finds "%s" in the shown name or the role', (keyword, ids) => {
  const contacts = [
    { userId: 1, nickName: 'Sato Ken', userName: 'hidden' },
    { userId: 2, userName: 'kenji' },
    { userId: 3, nickName: '王', roleName: 'Driver' },
  ]
  expect(filterContacts(contacts, keyword).map(({ userId }) => userId)).toEqual(ids)
})
