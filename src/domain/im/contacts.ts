import { holdsKeyword } from './keyword'
import { personName, type ImContact } from './people'
import { textOf } from './wire'

const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
const OTHERS = '#'

/** By name or role. The keyword is not trimmed: a blank in it must be matched too. */
export const filterContacts = (contacts: readonly ImContact[], keyword: string) =>
  contacts.filter((contact) => holdsKeyword([personName(contact), contact.roleName], keyword))

function letterOf({ pinyin }: ImContact) {
  const first = textOf(pinyin).charAt(0).toUpperCase()
  return LETTERS.includes(first) ? first : OTHERS
}

/** By the first letter of the romanised name; each group keeps the directory's order. */
export const groupContacts = (contacts: readonly ImContact[]) =>
  [...LETTERS, OTHERS]
    .map((letter) => ({ letter, contacts: contacts.filter((contact) => letterOf(contact) === letter) }))
    .filter((group) => group.contacts.length > 0)
