/*
 * Builds the things that go with a face, as strings of SVG markup made from the shapes of ./pen
 * when the module loads. Many are drawn round an origin of their own and carried into place by
 * `held` or `overhead`, which join their parts in the order given, so a background must come
 * before the marks on it. Those that have to fit the head, such as the hat, the headphones and the
 * arms, are written straight in the coordinates of the 128-unit square, whose face is a circle of
 * radius 52 round (64, 64).
 */
import { BLUE, box, disc, fourPointedStar, INK, line, moved, oval, paired, shape, WHITE } from './pen'

/**
 * The same as the default `faceFrom` in ./template, so that hands match a face without colours of
 * its own. They do not follow a face that sets other colours.
 */
const SKIN = '#FFD86B'
const PALE = '#EAF2FF'
const SKY = '#DDF0FF'
const GREEN = '#1FA24A'
const RED = '#FF4D4F'

/** Most things are drawn round the origin, about 44 across, and held at the lower right. */
const held = (...drawings: string[]) => moved(102, 101, drawings.join(''))
/**
 * Puts the origin at (104, 26), which leaves 24 units to the right edge and 26 to the top; what
 * reaches further is cut off. The speech bubble extends 20 to the right and its outline 2 more, so
 * it ends at 126.
 */
const overhead = (...drawings: string[]) => moved(104, 26, drawings.join(''))

/**
 * Centred on the origin, from -9 to 9 across and from -7 to 7 down, so it sits in the middle of a
 * badge, a box or a shield without being moved. The colour is a parameter because the ground may
 * be filled or white.
 */
const tick = (color: string) => line('M-9 0l6 7l12-14', color)

/**
 * Drawn round its own origin because it is used twice: moved to the right for `wavingHand`, and
 * flipped before it is moved to the left for `greetingHand`, where a point at x 10 lands at 22 -
 * 10 = 12. The three arcs are fingertips 7.4 wide, twice their radius. The relative steps add up
 * to the starting point (-11, 6), so a change to one of them has to be made good in another, or
 * `z` closes the hand with a visible straight edge.
 */
const raisedHand = shape(
  'M-11 6v-16a3.7 3.7 0 0 1 7.4 0v-4a3.7 3.7 0 0 1 7.4 0v3a3.7 3.7 0 0 1 7.4 0v19q0 13-13 13q-7 0-11-7l-6-10q2-5 7.8 2z',
  SKIN,
  INK,
  3.5,
)

/** What a face holds, wears or has beside it. */
export const things = {
  chinHand: shape('M62 108q-2-7 5-8l22-6q6 0 4 6l-7 3q8 4 5 11q-3 8-15 7q-12-1-14-13z', SKIN, INK, 3.5),
  questionMark: overhead(line('M-6-10q1-10 11-9q11 2 8 12q-2 4-8 7v5', BLUE, 7), disc(5, 16, 4, BLUE)),
  angerMark: fourPointedStar(24, 24, 19, RED),
  snore: overhead(line('M-8-16h22l-22 25h22', '#6B7AFF', 7)),
  tickBadge: held(disc(0, 0, 20, GREEN), tick(WHITE)),
  tickBox: held(shape(box(-19, -19, 38, 38, 8), WHITE, GREEN), tick(GREEN)),
  arms: paired(shape('M8 90q5-6 13 0q9 7 24 7q10 1 10 10t-12 10q-20 0-33-15q-5-7-2-12z', SKIN, INK, 4)),
  sparkle: fourPointedStar(105, 24, 20, BLUE),
  puff: held(
    shape('M-20-10l14-1q2-10 12-8q8 1 9 9q9 4 6 13q-3 7-12 5q-8 5-14-3z', '#D4EAFF', '#9FC4EE', 2.5),
  ),
  wavingHand: moved(106, 92, raisedHand) + line('M111 66q7 2 10 9M113 56q9 3 12 11', BLUE, 4),
  greetingHand: `<g transform="translate(22 92) scale(-1 1)">${raisedHand}</g>${line('M17 66q-8 2-11 10', BLUE, 4)}`,
  partyHat: shape('M43 27l29-24l13 29q-22 5-42-5z', BLUE, BLUE, 3) + line('M58 17l20 5', '#FFF2AA', 5),
  confetti: disc(16, 22, 6, '#FF6B6B') + disc(110, 18, 6, '#36CFC9') + disc(117, 104, 6, '#FFD43B'),
  thumbsUp: held(
    shape('M-9-3l7-17q9-1 8 8l-1 7h10q7 1 5 8l-3 12q-1 5-7 5h-19z', '#8BB6FF', BLUE, 3),
    shape(box(-20, -4, 11, 25, 3), BLUE),
  ),
  headphones: line('M12 56q2-49 52-49t52 49', BLUE, 6) + paired(shape(box(3, 50, 18, 32, 8), BLUE)),
  headset: line('M16 48q8-38 48-38t48 38', BLUE, 9) + paired(shape(box(6, 44, 16, 28, 7), BLUE)),
  microphone: line('M114 70q-2 27-28 27', BLUE, 5) + oval(83, 97, 8, 6, BLUE),
  notePad: held(shape(box(-16, -21, 34, 42), WHITE, BLUE), line('M-7-9h16M-7 0h16M-7 9h9', BLUE, 3.5)),
  dots: [84, 101, 118].map((x) => disc(x, 106, 7, BLUE, WHITE, 2)).join(''),
  magnifier: held(line('M7 7l13 13', BLUE, 8), disc(-4, -4, 15, PALE, BLUE, 5.5)),
  speechBubble: overhead(
    shape('M-12-20h24q8 0 8 8v12q0 8-8 8h-13l-12 10l1-10q-8 0-8-8v-12q0-8 8-8z', PALE, BLUE),
    line('M-9-6h18', BLUE),
  ),
  pennant: held(shape('M-10-24l32 13l-32 13z', SKY, BLUE), line('M-10-25v47', BLUE, 5)),
  pin: held(shape('M2 24q-18-18-18-29a18 18 0 0 1 36 0q0 11-18 29z', BLUE), disc(2, -5, 7, WHITE)),
  car: held(
    shape('M-25 13v-9q0-5 6-6l6-11q1-2 4-2h15q3 0 4 2l7 11q6 1 6 6v9z', BLUE, BLUE, 3),
    line('M-10-5h18', WHITE, 5),
    disc(-13, 15, 6, WHITE, BLUE, 3.5),
    disc(11, 15, 6, WHITE, BLUE, 3.5),
  ),
  handset: held(
    shape('M-18-13q3-5 8-3l5 10l-5 5q4 8 11 11l5-5l10 5q2 6-3 9q-7 4-21-9t-10-23z', SKY, BLUE, 3.5),
    line('M5-11q7 1 8 8M6-20q14 2 16 16', BLUE, 4),
  ),
  bell: held(
    disc(0, 16, 6),
    line('M0-23v4'),
    shape('M-19 13q6-6 6-17q0-14 13-14t13 14q0 11 6 17z', SKIN, INK),
  ),
  curvedArrow: held(line('M-18 18q0-24 26-24', BLUE, 8), shape('M5-20l17 14l-17 14z', BLUE, BLUE)),
  warning: held(shape('M0-20l21 38h-42z', RED, RED, 6), line('M0-7v11', WHITE), disc(0, 13, 3, WHITE)),
  shield: held(shape('M0-22l19 7v13q0 17-19 25q-19-8-19-25v-13z', BLUE, BLUE, 2), tick(WHITE)),
  map: held(
    shape('M-21-13l14-5l14 5l14-5v32l-14 5l-14-5l-14 5z', PALE, BLUE),
    line('M-7-18v32M7-13v32', BLUE, 3.5),
  ),
  clock: held(disc(0, 0, 20, WHITE, BLUE, 5), line('M0-11v11l9 6', BLUE, 4.5)),
  suitcase: held(
    line('M-7-11v-8h14v8', INK, 4),
    shape(box(-20, -11, 40, 32), SKIN, INK),
    line('M-9-11v32M9-11v32', INK, 3),
  ),
  steeringWheel: held(
    disc(0, 0, 20, PALE, BLUE, 6),
    line('M-19-3l19 3l19-3M0 0v19', BLUE, 5),
    disc(0, 0, 6.5, BLUE),
  ),
  sunAndCloud: held(
    line('M6-28v4M21-22l-3 3M24-8h-2M-9-22l3 3', '#FFD43B', 4),
    disc(6, -8, 12, '#FFD43B', '#E9A800', 2),
    shape('M-15 21a9 9 0 0 1-1-18a13 13 0 0 1 25-1a9.5 9.5 0 0 1 2 19z', SKY, BLUE, 3),
  ),
}
