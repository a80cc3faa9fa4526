/*
 * Builds the eyes, brows and mouths that a face can be given, each a string of SVG markup on the
 * 128-unit square of ./template. Features that match on both sides are drawn once for the left and
 * mirrored by `paired`; the others spell out both halves. Pieces are joined with `+`, and what
 * comes later is painted over what came before. Lines without a colour of their own use INK and so
 * follow the outline colour of the face.
 */
import { box, disc, faint, fourPointedStar, heart, INK, line, oval, paired, shape, WHITE } from './pen'

const THROAT = '#A93E35'
const LENS = '#28303D'

const leftArc = line('M38 58q8-10 16 0')
/**
 * The mirror of the left dot, 128 - 46 = 82, so that a wink is spaced like `dots`.
 */
const rightDot = disc(82, 56, 6)

/**
 * The glints of the sunglasses stay outside `paired` so that both slant the same way. The bridge
 * runs from 58 to 70 and so overlaps the lenses, whose inner edges are at 59 and 69.
 */
export const eyes = {
  dots: paired(disc(46, 56, 6)),
  small: paired(disc(46, 58, 4.5)),
  large: paired(disc(46, 56, 8) + disc(44, 53, 2.2, WHITE)),
  closed: paired(leftArc),
  resting: paired(line('M37 55q9 9 18 0')),
  squeezed: paired(line('M37 48l16 7l-16 5')),
  flat: paired(line('M38 57h16')),
  wink: leftArc + rightDot,
  puzzled: disc(46, 57, 6) + line('M74 59q8-9 16 0'),
  hearts: heart(33, 42, '#FF5C7A') + heart(67, 42, '#FF5C7A'),
  stars: paired(fourPointedStar(45, 54, 12, INK)),
  sunglasses:
    paired(shape(box(28, 44, 31, 23, 9), LENS) + line('M29 51l-13-3', LENS, 4)) +
    line('M58 52q6-4 12 0', LENS, 5) +
    faint(0.5, line('M36 55l5-5M77 55l5-5', WHITE, 3)),
}

/**
 * A path given to `paired` ends nearest the nose: `worried` climbs there from y 47 to 39, `steep`
 * drops from 41 to 51.
 */
export const brows = {
  faint: faint(0.45, paired(line('M37 44q8-6 16-2', INK, 4))),
  uneven: line('M37 44h16M74 40q9-8 18 0', INK, 4.5),
  raised: paired(line('M36 39q9-9 19-2', INK, 4.5)),
  worried: paired(line('M35 47q11 0 18-8', INK, 4.5)),
  pleading: paired(line('M36 45q9-9 19-5', INK, 4.5)),
  steep: paired(line('M35 41l21 10', INK, 6)),
}

/**
 * In `open`, `grin` and `laugh` the dark cavity must come first, or it would cover the light
 * shapes inside it.
 */
export const mouths = {
  smile: line('M48 79q16 17 32 0'),
  small: line('M55 82q9 9 18 0'),
  slight: line('M52 85q13 8 25-2'),
  wide: shape('M46 77h36q-2 20-18 20t-18-20z', INK, INK, 3),
  broad: line('M42 77q22 23 44 0'),
  lopsided: line('M50 85q21 10 33-9'),
  arched: line('M53 86q10-6 20-1'),
  flat: line('M51 86h26'),
  frown: line('M50 90q14-14 28 0'),
  deepFrown: line('M47 95q17-27 34 0', INK, 6),
  scowl: line('M48 91q16-16 32 0', INK, 7),
  open: oval(64, 87, 11, 13, THROAT) + oval(64, 93, 6, 4.5, '#F7D8CF'),
  shout: oval(61, 87, 9, 11, INK),
  kiss: line('M60 77q14 3 3 9q11 6-3 9', '#D94D66'),
  grin:
    shape('M38 74h52q-2 25-26 25t-26-25z', THROAT, INK, 3) +
    line('M44 83h40M52 78v12M64 78v16M76 78v12', WHITE, 4),
  laugh: shape('M42 73h44q0 29-22 29t-22-29z', THROAT, INK, 3) + line('M49 79h30', WHITE, 6),
}
