/** The outline colour of the face being drawn. */
export const INK = 'currentColor'
export const WHITE = '#fff'
export const BLUE = '#5B8CFF'

/**
 * Without `fill="none"` SVG would fill the open curve with black and turn a smile into a solid
 * patch.
 */
export const line = (path: string, color = INK, width = 5.5) =>
  `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}"/>`

export const shape = (path: string, fill: string, outline = 'none', width = 4) =>
  `<path d="${path}" fill="${fill}" stroke="${outline}" stroke-width="${width}"/>`

/**
 * The outline straddles the edge: a radius of 20 with a width of 5 reaches 22.5 from the centre.
 */
export const disc = (x: number, y: number, radius: number, fill = INK, outline = 'none', width = 4) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" stroke="${outline}" stroke-width="${width}"/>`

/**
 * `across` and `down` are measured from the centre, so 11 and 13 give an oval 22 wide and 26 high.
 */
export const oval = (x: number, y: number, across: number, down: number, fill: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${across}" ry="${down}" fill="${fill}"/>`

/** The path of a rectangle with round corners. */
export function box(x: number, y: number, width: number, height: number, radius = 5) {
  // What is left of each side between its two corners: a width of 31 with a radius of 9 leaves 13.
  // The radius may be at most half the shorter side, or the length turns negative and the path
  // folds back on itself.
  const [across, down] = [width - 2 * radius, height - 2 * radius]
  // A quarter circle, clockwise; the signs of `dx` and `dy` say which way it heads.
  const corner = (dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx * radius} ${dy * radius}`
  // Starts at the left end of the top edge and goes round clockwise, each step relative to the end
  // of the last.
  return `M${x + radius} ${y}h${across}${corner(1, 1)}v${down}${corner(-1, 1)}h${-across}${corner(-1, -1)}v${-down}${corner(1, -1)}z`
}

/**
 * The opacity is that of the group as a whole, so overlapping parts do not show through one
 * another.
 */
export const faint = (opacity: number, drawing: string) => `<g opacity="${opacity}">${drawing}</g>`

export const moved = (x: number, y: number, drawing: string) =>
  `<g transform="translate(${x} ${y})">${drawing}</g>`

/** A drawing of the left half, and its mirror image. */
export const paired = (drawing: string) => `${drawing}<g transform="matrix(-1 0 0 1 128 0)">${drawing}</g>`

/** 26 wide and 22 high, from the top of its left edge. */
export const heart = (x: number, y: number, fill: string) =>
  shape(`M${x + 13} ${y + 22}c-6-4-13-9-13-15a7 7 0 0 1 13-3.6a7 7 0 0 1 13 3.6c0 6-7 11-13 15z`, fill)

/** Hangs from its tip. */
export const drop = (x: number, y: number, radius: number, fill: string) =>
  shape(
    `M${x} ${y}q${radius} ${radius * 1.3} ${radius} ${radius * 2}a${radius} ${radius} 0 0 1 ${-2 * radius} 0q0 ${-radius * 0.7} ${radius} ${-radius * 2}z`,
    fill,
  )

export function fourPointedStar(x: number, y: number, reach: number, fill: string) {
  // The sides bend in towards points this far from the centre on both axes, 4 for a reach of 20. A
  // larger share makes a fatter star.
  const waist = reach / 5
  const side = (dx: number, dy: number, toX: number, toY: number) =>
    `Q${x + dx * waist} ${y + dy * waist} ${x + toX * reach} ${y + toY * reach}`
  // Clockwise from the top tip: right, bottom, left and back to the top. Each side starts where
  // the last one ended, so the order matters.
  const sides = side(1, -1, 1, 0) + side(1, 1, 0, 1) + side(-1, 1, -1, 0) + side(-1, -1, 0, -1)
  // The thin outline in the fill's own colour rounds off the tips.
  return shape(`M${x} ${y - reach}${sides}z`, fill, fill, 2)
}
