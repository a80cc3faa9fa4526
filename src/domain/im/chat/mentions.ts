/*
 * Offers the people whom a user can mention in a message, keeps the drafted mentions and fits them
 * to the typed text. Candidates come from the member list and can be narrowed by what follows a
 * trailing "@"; ticking one turns it into a mention. Text and mentions are held apart and linked
 * just by "@" plus the name, so a mention must keep the name that was inserted. The functions hold
 * no state and leave their arguments unchanged.
 */
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { holdsKeyword } from '../keyword'
import type { ImReplyRef } from '../message'
import { personName, Role, type ImMember } from '../people'
import { isSameId } from '../wire'

export interface Mention {
  userId: Id
  /** As written after the "@". */
  userName: string
  memberType?: number
  mentionAll?: true
}

export type MentionCandidate = ImMember & { mentionAll?: true }

const TRAILING_QUERY = /@([^\s@]*)$/

/**
 * Built on each call, so the texts are translated at that moment. The fixed id lets this entry be
 * ticked and unticked like a member.
 */
const createMentionAllCandidate = (): MentionCandidate => ({
  userId: '__all__',
  userName: tr('全体人员'),
  nickName: tr('全体人员'),
  deptName: tr('所有群成员'),
  memberType: 0,
  mentionAll: true,
})

export const getMentionDisplayName = (candidate: MentionCandidate) => personName(candidate) || tr('未知成员')

/** Every member but the user. The owner, administrators and system administrators may also mention everybody. */
export function getMentionCandidates(members: readonly ImMember[], userId: Id, isSystemAdmin: boolean) {
  const isMe = (member: ImMember) => isSameId(member.userId, userId)
  // A user who is not among the members gives NaN here, which equals no role.
  const myRole = Number(members.find(isMe)?.role)
  const canMentionAll = isSystemAdmin || myRole === Role.admin || myRole === Role.owner
  const others: MentionCandidate[] = members.filter((member) => !isMe(member))
  return canMentionAll ? [createMentionAllCandidate(), ...others] : others
}

export const filterMentionCandidates = (candidates: MentionCandidate[], keyword: string) =>
  candidates.filter((one) => holdsKeyword([getMentionDisplayName(one), one.deptName], keyword.trim()))

export const includesUser = (mentions: readonly { userId: Id }[], userId: Id) =>
  mentions.some((mention) => isSameId(mention.userId, userId))

/** A mention of everybody replaces those of single members, and the other way round. */
export function addMentions(held: Mention[], added: Mention[]): Mention[] {
  const all = added.find(({ mentionAll }) => mentionAll)
  if (all) return [all]
  const members = held.filter(({ mentionAll }) => !mentionAll)
  // Ids already held are skipped; repeats within `added` itself are not looked for.
  return [...members, ...added.filter(({ userId }) => !includesUser(members, userId))]
}

export function toggleMention(drafts: Mention[], candidate: MentionCandidate): Mention[] {
  const { userId, memberType, mentionAll } = candidate
  if (includesUser(drafts, userId)) return drafts.filter((draft) => !isSameId(draft.userId, userId))
  const userName = getMentionDisplayName(candidate)
  // Spreading undefined adds nothing, so the mention of a single member has no `mentionAll` key.
  return addMentions(drafts, [{ userId, userName, memberType, ...(mentionAll && { mentionAll }) }])
}

/** What follows an "@" at the end of the text, possibly nothing; undefined without one. */
export const extractMentionQuery = (text: string) => TRAILING_QUERY.exec(text)?.[1]

export function replaceTrailingMention(text: string, names: string[]): string {
  const insert = names.flatMap((name) => (name ? `@${name} ` : [])).join('')
  // The replacement is a function because "$&" in a name would have a special meaning in a
  // replacement string.
  if (TRAILING_QUERY.test(text)) return text.replace(TRAILING_QUERY, () => insert)
  return (/\S$/.test(text) ? `${text} ` : text) + insert
}

/** A backspace right after a mention that ends the text deletes the whole mention. Gives it and the text left. */
export function resolveDeletedMention(before: string, after: string, mentions: Mention[]) {
  // Just the loss of the last character unit counts as a backspace; an edit elsewhere or a longer
  // deletion gives undefined.
  if (!before || after !== before.slice(0, -1)) return undefined
  const cuts = mentions.flatMap((mention) => {
    const token = `@${mention.userName}`
    const start = before.lastIndexOf(token)
    const isLast = start >= 0 && !before.slice(start + token.length).trim()
    return isLast ? [{ text: before.slice(0, start), mention }] : []
  })
  return cuts.sort((one, other) => other.text.length - one.text.length)[0]
}

/** The mentions that the text still names. */
export const getActiveMentions = (text: string, mentions: Mention[]) =>
  mentions.filter(({ userName }) => text.includes(`@${userName}`))

export function buildTextExtraData(mentions: Mention[], reply: ImReplyRef | null) {
  const mentionAll = mentions.some((mention) => mention.mentionAll)
  const extraData = {
    ...(mentionAll ? { mentionAll } : mentions.length > 0 && { mentions }),
    ...(reply && { reply: { ...reply } }),
  }
  return Object.keys(extraData).length > 0 ? extraData : null
}
