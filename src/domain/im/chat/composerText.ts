import { IM_EMOJI_CODE_REGEXP } from '../emojiCodes'
import type { EmojiName } from '../imEmoji/faces'

const PRIVATE_USE_START = 0xe000

/** A text field cannot hold pictures, so one character stands in for each emoji, and is deleted as one. */
// prettier-ignore
const STAND_INS: Record<EmojiName, string> = {
  smile: '🙂', laugh: '😄', wink: '😉', love: '😍', cool: '😎', think: '🤔',
  cheer: '😆', shock: '😮', sad: '😟', sleep: '😴', ok: '😐', hug: '🤗',
  grin: '😁', kiss: '😘', proud: '😏', awkward: '😅', cry: '😭', angry: '😠',
  party: '🥳', blush: '😊', confused: '😕', relief: '😌', star: '🤩', wave: '🙃',
  hello: '🫡', listen: '🧐', note: '🤓', waiting: '😶', check: '🙄', reply: '😬',
  guide: '😇', arrive: '🥲', drive: '😋', call: '😗', notice: '🫢', service: '🥸',
  sorry: '🥹', no_problem: '😙', appreciate: '😚', followup: '🤠', urgent: '😵', safe: '😷',
  map: '🤒', clock: '🤕', luggage: '🤑', driver: '🤯', weather: '🫠', confirm: '🫥',
}

const standIns = new Map(Object.entries(STAND_INS).map(([name, character]) => [`[qx_${name}]`, character]))

/** From each stand-in in use to its code. */
export type EmojiTokenMap = ReadonlyMap<string, string>

/** What the text field shows for a text with emoji codes. */
export function toDisplayText(text: string): { displayText: string; tokenMap: EmojiTokenMap } {
  const tokenMap = new Map<string, string>()
  let found = 0
  const displayText = text.replace(IM_EMOJI_CODE_REGEXP, (code) => {
    const character = standIns.get(code) ?? String.fromCodePoint(PRIVATE_USE_START + found)
    found++
    tokenMap.set(character, code)
    return character
  })
  return { displayText, tokenMap }
}

/** An emoji from the phone's own keyboard stays what it is, unless it already stands for a code. */
export const toRawText = (displayText: string, tokenMap: EmojiTokenMap) =>
  [...displayText].map((character) => tokenMap.get(character) ?? character).join('')
