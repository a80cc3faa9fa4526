/*
 * Puts together the face for each emoji name from ready-made eyes, mouths, brows and extras.
 * Shared expressions and colour sets come first as partial faces, and the table spreads them into
 * its entries, adding what sets each one apart. In an entry the later property wins, so the order
 * of spreads and overrides matters. A change to a shared part reaches every face that spreads it.
 */
import type { EMOJI_WORDS } from '../emojiCodes'
import { brows, eyes, mouths } from './features'
import { drop, faint, heart, paired } from './pen'
import type { Face } from './template'
import { things } from './things'

/**
 * The names come from the word list itself, which stays literal through its `as const`; without
 * that this would widen to string and the table below would lose its check. The import is
 * type-only, so the list is not loaded for it.
 */
export type EmojiName = (typeof EMOJI_WORDS)[number][0]

/**
 * Also the base of no_problem, which replaces both face colours after the spread but keeps this
 * stroke and blush.
 */
const green = { faceFrom: '#DDF6A1', faceTo: '#7BCF69', stroke: '#2D4721', blush: '#B4E3A6' }
/**
 * Sets no stroke, unlike the green and blue sets. It reaches the table only through `fierce`.
 */
const flushed = { faceFrom: '#FFC06A', faceTo: '#FF8E65', blush: '#FF8A7D' }
const blue = { faceFrom: '#E3F2FF', faceTo: '#9FD0FF', stroke: '#2E5B88', blush: '#B6D8FF' }

const smiling = { eyes: eyes.dots, mouth: mouths.smile }
const gentle = { eyes: eyes.dots, mouth: mouths.small }
const beaming = { eyes: eyes.closed, mouth: mouths.broad }
const excited = { eyes: eyes.dots, mouth: mouths.wide }
const kissing = { eyes: eyes.wink, mouth: mouths.kiss }
const unhappy = { eyes: eyes.dots, mouth: mouths.frown }
/**
 * Carries colours along with the expression but no mouth; angry and urgent each add their own.
 */
const fierce = { ...flushed, brows: brows.steep, eyes: eyes.dots }

/**
 * The Record type demands an entry for every name and refuses unknown ones, so a name added to
 * EMOJI_WORDS fails the type check until it has a face here. cheer can set faceTo before its
 * spread because `excited` holds only eyes and a mouth; were a colour added there, it would
 * override this one.
 */
export const faces: Record<EmojiName, Face> = {
  smile: smiling,
  grin: { eyes: eyes.dots, mouth: mouths.grin },
  laugh: { eyes: eyes.closed, mouth: mouths.laugh },
  blush: { blush: '#FF7EA7', blushOpacity: 0.58, brows: brows.faint, eyes: eyes.small, mouth: mouths.small },
  love: { eyes: eyes.hearts, mouth: mouths.smile },
  cool: { noBlush: true, eyes: eyes.sunglasses, mouth: mouths.slight },
  wink: { eyes: eyes.wink, mouth: mouths.smile },
  think: { brows: brows.uneven, eyes: eyes.dots, mouth: mouths.arched, extra: things.chinHand },
  confused: { brows: brows.uneven, eyes: eyes.puzzled, mouth: mouths.arched, extra: things.questionMark },
  shock: { brows: brows.raised, eyes: eyes.large, mouth: mouths.open },
  awkward: { eyes: eyes.flat, mouth: mouths.flat, extra: faint(0.88, drop(103, 20, 10, '#6DBBFF')) },
  sad: { ...unhappy, brows: brows.worried, extra: faint(0.82, drop(88, 64, 7, '#67B8FF')) },
  cry: {
    eyes: eyes.squeezed,
    mouth: mouths.deepFrown,
    extra: faint(0.84, paired(drop(29, 62, 11, '#58B7FF'))),
  },
  angry: { ...fierce, mouth: mouths.scowl, extra: things.angerMark },
  sleep: { eyes: eyes.resting, mouth: mouths.small, extra: things.snore },
  ok: { ...green, ...smiling, extra: things.tickBadge },
  hug: { eyes: eyes.small, mouth: mouths.small, extra: things.arms },
  cheer: { faceTo: '#FFB141', ...excited, extra: things.sparkle },
  proud: { brows: brows.faint, eyes: eyes.dots, mouth: mouths.lopsided },
  relief: { eyes: eyes.resting, mouth: mouths.broad, extra: things.puff },
  wave: { ...smiling, extra: things.wavingHand },
  party: { ...excited, top: things.partyHat, extra: things.confetti },
  kiss: { ...kissing, extra: heart(82, 78, '#FF7B97') },
  star: { eyes: eyes.stars, mouth: mouths.wide, extra: things.thumbsUp },
  hello: { ...smiling, extra: things.greetingHand },
  listen: { ...gentle, top: things.headphones },
  note: { ...smiling, extra: things.notePad },
  waiting: { eyes: eyes.resting, mouth: mouths.arched, extra: things.dots },
  check: { eyes: eyes.dots, mouth: mouths.arched, extra: things.magnifier },
  reply: { ...smiling, extra: things.speechBubble },
  guide: { ...smiling, extra: things.pennant },
  arrive: { ...smiling, extra: things.pin },
  drive: { ...smiling, extra: things.car },
  call: { ...gentle, extra: things.handset },
  notice: { ...smiling, extra: things.bell },
  service: { ...smiling, top: things.headset, extra: things.microphone },
  sorry: { ...unhappy, brows: brows.pleading, extra: faint(0.85, drop(39, 64, 7, '#67B8FF')) },
  no_problem: { ...green, faceFrom: '#DFF6B1', faceTo: '#8CD66C', ...beaming, extra: things.tickBadge },
  appreciate: { ...kissing, extra: heart(82, 77, '#FF7B97') },
  followup: { ...smiling, extra: things.curvedArrow },
  urgent: { ...fierce, mouth: mouths.shout, extra: things.warning },
  safe: { ...blue, ...beaming, extra: things.shield },
  map: { ...smiling, extra: things.map },
  clock: { ...smiling, extra: things.clock },
  luggage: { ...smiling, extra: things.suitcase },
  driver: { ...smiling, extra: things.steeringWheel },
  weather: { ...beaming, extra: things.sunAndCloud },
  confirm: { ...green, ...smiling, extra: things.tickBox },
}
