export interface WatermarkLine {
  text: string
  color: string
  fontSize: number
  mode: 'normal' | 'strong'
  lineHeight: number
  /** Estimated, at `fontSize`. */
  width: number
  x: number
  y: number
}

/** The white band under a photo. */
export interface WatermarkLayout {
  bottomHeight: number
  /** The least width at which no line is cut off, margins included. */
  width: number
  lines: WatermarkLine[]
}

export interface BandTexts {
  notice: string
  time: string
  /** The user's nickname and where the photo came from. */
  author: string
}

/** The least size of each measure, in pixels. */
const APP_FLOORS = {
  side: 18,
  width: 40,
  top: 16,
  bottom: 18,
  gap: 10,
  notice: 20,
  time: 22,
  author: 18,
}
export const WEB_FLOORS = {
  side: 24,
  width: 60,
  top: 18,
  bottom: 20,
  gap: 12,
  notice: 24,
  time: 26,
  author: 22,
}

/** Sizes are shares of the base font. */
const LINES = [
  { name: 'notice', color: '#333333', start: 1, smallest: 0.8, mode: 'normal' },
  { name: 'time', color: '#111111', start: 1.32, smallest: 0.84, mode: 'strong' },
  { name: 'author', color: '#666666', start: 0.95, smallest: 0.72, mode: 'normal' },
] as const

const GLYPH_WIDTHS: [RegExp, number][] = [
  // Hanzi, kana, hangul and full-width signs.
  [/[\u2e80-\ud7a3\uff01-\uff60]/, 1],
  [/[A-Z]/, 0.72],
  [/[a-z]/, 0.58],
  [/\d/, 0.62],
  [/[:-]/, 0.34],
  [/\s/, 0.3],
]

/** Estimated rather than measured, so that a photo gets the same band on every phone. */
function estimateTextWidth(text: string, fontSize: number): number {
  const shareOf = (char: string) => GLYPH_WIDTHS.find(([pattern]) => pattern.test(char))?.[1] ?? 0.56
  return text.split('').reduce((width, char) => width + fontSize * shareOf(char), 0)
}

function fitBottomTextFont(text: string, start: number, maxWidth: number, minFont: number): number {
  let size = Math.max(minFont, start)
  while (size > minFont && estimateTextWidth(text, size) > maxWidth) size--
  return size
}

export function buildWatermarkBottomLayout(
  picture: { width: number; height: number },
  baseFont: number,
  texts: BandTexts,
  floors = APP_FLOORS,
): WatermarkLayout {
  const share = (factor: number, floor = 0) => Math.max(floor, Math.round(baseFont * factor))
  const left = share(0.95, floors.side)
  const right = share(0.9, floors.side)
  const availableWidth = Math.max(floors.width, picture.width - left - right)
  const gap = share(0.34, floors.gap)

  let height = share(0.42, floors.top)
  const lines = LINES.map(({ name, color, start, smallest, mode }) => {
    const text = texts[name]
    const fontSize = fitBottomTextFont(text, share(start), availableWidth, share(smallest, floors[name]))
    const lineHeight = Math.max(fontSize + 6, Math.round(fontSize * 1.24))
    const width = Math.ceil(estimateTextWidth(text, fontSize))
    const y = picture.height + height
    height += lineHeight + gap
    return { text, color, fontSize, mode, lineHeight, width, x: left, y }
  })
  return {
    bottomHeight: height - gap + share(0.7, floors.bottom),
    width: left + Math.max(...lines.map((line) => line.width)) + right,
    lines,
  }
}
