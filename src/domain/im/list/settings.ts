/*
 * Turns a partial settings change into the matching conversation fields, so that spreading the
 * result over a conversation touches only what was given.
 */
import { isBlank, type Id } from '@/domain/values'
import type { ImConversation } from '../conversation'
import { numberOf, textOf } from '../wire'

/** Only what has changed is present. */
export interface ConversationSettings {
  isMuted?: boolean
  isFolded?: boolean
  isMarked?: boolean
  customerTag?: Id | null
  customerTagName?: string | null
  customerTagCode?: string | null
}

/**
 * `in` asks whether a key is present, not what it holds: `{ customerTag: null }` clears the tag,
 * while `{}` leaves it alone. Spreading `false` adds nothing.
 */
export const settingsFields = (given: ConversationSettings): Partial<ImConversation> => ({
  ...('isMuted' in given && { isMuted: Boolean(given.isMuted) }),
  ...('isFolded' in given && { isFolded: Boolean(given.isFolded) }),
  ...('isMarked' in given && { isMarked: Boolean(given.isMarked) }),
  ...('customerTag' in given && {
    customerTag: isBlank(given.customerTag) ? null : numberOf(given.customerTag),
  }),
  ...('customerTagName' in given && { customerTagName: textOf(given.customerTagName).trim() }),
  ...('customerTagCode' in given && { customerTagCode: textOf(given.customerTagCode).trim() }),
})
