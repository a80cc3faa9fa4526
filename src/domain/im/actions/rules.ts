/*
 * Decides which actions a message offers. Each rule is a predicate on the message, and some also
 * ask `can` for the permission or compare the message's age with `now`. `getMenuActions` runs them
 * down the `menu` table, so the order of the table is the order on the screen.
 */
import type { Action } from '@/domain/permission/actions'
import { canSaveMediaToAlbum } from '../addresses'
import { parseMessageTimestamp } from '../chat/dividers'
import { isForwardable } from '../kinds'
import { hasServerId, type ImMessage } from '../message'
import { getMessageTextContent } from '../chat/textSegments'
import { isFavoriteType } from './favorites'

type Can = (action: Action) => boolean

const RECALL_WINDOW_MS = 120_000

/**
 * Trimmed, so a message of nothing but spaces yields an empty text and offers neither of the copy
 * entries.
 */
export const getCopyableMessageText = (message: ImMessage) => getMessageTextContent(message).trim()

const canReplyMessage = (message: ImMessage) => !message.isRecalled && hasServerId(message)

const canCopyMessageText = (message: ImMessage) =>
  (message.type === 'text' || message.type === 'system') && getCopyableMessageText(message) !== ''

export const canFavoriteMessage = ({ type, isRecalled }: ImMessage, can: Can) =>
  can('message.favorite') && !isRecalled && isFavoriteType(type)

/**
 * The test for "text" is not redundant: `canCopyMessageText` accepts system messages too.
 */
export const canTranslateMessage = (message: ImMessage, can: Can) =>
  can('message.translate') && !message.isRecalled && message.type === 'text' && canCopyMessageText(message)

export const canForwardMessage = ({ type, isRecalled }: ImMessage, can: Can) =>
  can('message.forward') && !isRecalled && isForwardable(type)

/**
 * Exactly 120,000 ms after sending still counts. A message without a readable time has timestamp
 * 0, so its age is far beyond the window and it cannot be recalled. Messages already recalled are
 * turned away earlier, in `getMenuActions`.
 */
const canRecallMessage = (message: ImMessage, can: Can, now: number) =>
  can('message.recall') && message.from === 'me' && now - parseMessageTimestamp(message) <= RECALL_WINDOW_MS

/** The menu's entries in the order shown. "forward" is listed twice: for a file it comes after "save". */
const menu = [
  ['reply', canReplyMessage],
  ['copy', canCopyMessageText],
  ['partialCopy', canCopyMessageText],
  ['favorite', canFavoriteMessage],
  ['translate', canTranslateMessage],
  ['forward', (message, can) => message.type !== 'file' && canForwardMessage(message, can)],
  ['multiSelect', canForwardMessage],
  ['saveMedia', canSaveMediaToAlbum],
  ['saveFile', ({ type }) => type === 'file'],
  ['forward', (message, can) => message.type === 'file' && canForwardMessage(message, can)],
  ['recall', canRecallMessage],
] as const satisfies [string, (message: ImMessage, can: Can, now: number) => boolean][]

/**
 * The union of the names in the table, which `as const` keeps as literals. The two "forward" rows
 * give one member.
 */
export type MenuAction = (typeof menu)[number][0]

/** What a long press on the message offers. */
export const getMenuActions = (message: ImMessage, can: Can, now: number): MenuAction[] =>
  message.isRecalled ? [] : menu.filter(([, isOffered]) => isOffered(message, can, now)).map(([name]) => name)
