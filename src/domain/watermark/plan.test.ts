/*
 * Checks the planned sizes, line positions and read-back areas of the watermark band against fixed
 * numbers. The photo cases go through planWatermark with the compressed Android limits, while the
 * web band is laid out directly with its own floors. A change to a share, a floor or a rounding
 * shifts these numbers.
 */
import { expect, it } from 'vitest'
import { buildWatermarkBottomLayout, WEB_FLOORS } from './layout'
import { holdsText, planWatermark, sampleAreas, sizeLimits } from './plan'

const texts = { notice: '此证件仅用于租车服务', time: '2025-03-05 07:08:09', author: '小林  现场拍摄' }
const plan = (width: number, height: number, author = texts.author) =>
  planWatermark({ width, height }, sizeLimits.android.compressed, { ...texts, author })

// The upright photo takes two corrections: 1440 + 226 makes 1666, then 1383 + 218 makes 1601, and
// 1382 + 218 meets the limit of 1600.
it.each([
  [4000, 3000, { drawWidth: 1080, drawHeight: 810, baseFont: 39, totalWidth: 1080, totalHeight: 1036 }],
  [3000, 4000, { drawWidth: 1037, drawHeight: 1382, totalHeight: 1600 }],
  [800, 600, { drawWidth: 800, drawHeight: 600, baseFont: 29, totalHeight: 774 }],
])('fits a photo of %i × %i and its band into the limits', (width, height, sizes) => {
  expect(plan(width, height)).toMatchObject(sizes)
})

it('widens the canvas of a narrow picture until its text fits, also in kana', () => {
  const notice = '本書類はレンタカー業務にのみ使用します'
  for (const [width, height] of [
    [1080, 8000],
    [240, 320],
  ] as const) {
    const { totalWidth, textLayout } = planWatermark({ width, height }, sizeLimits.android.compressed, {
      ...texts,
      notice,
    })
    const [line] = textLayout.lines
    // At 240 × 320 the 19 signs shrink to 21 pixels and still take 399, so the canvas grows to
    // 447.
    expect(totalWidth).toBeGreaterThan((line?.x ?? 0) + notice.length * (line?.fontSize ?? 0))
  }
})

it('places the lines and samples them there', () => {
  const landscape = plan(4000, 3000)
  expect(landscape.textLayout.lines).toMatchObject([
    { fontSize: 39, lineHeight: 48, x: 37, y: 826 },
    { fontSize: 51, lineHeight: 63, x: 37, y: 887 },
    { fontSize: 37, lineHeight: 46, x: 37, y: 963 },
  ])
  expect(sampleAreas(landscape).slice(0, 2)).toEqual([
    { x: 32, y: 820, width: 409, height: 48 },
    { x: 31, y: 879, width: 552, height: 63 },
  ])
})

it('shrinks only the line of a long name, and no further than its smallest size', () => {
  // At 28 pixels the 80 signs still need 2240 where 1008 are available, but 39 × 0.72 allows no
  // smaller size.
  const { lines } = plan(4000, 3000, '林'.repeat(80)).textLayout
  expect(lines.map((line) => line.fontSize)).toEqual([39, 51, 28])
})

it('lays out the larger band of the web build', () => {
  const band = buildWatermarkBottomLayout({ width: 2000, height: 1400 }, 72, texts, WEB_FLOORS)
  // Top, three lines parted by two gaps, and bottom: 30 + 89 + 24 + 118 + 24 + 84 + 50.
  expect(band.bottomHeight).toBe(419)
  expect(band.lines.map((line) => line.fontSize)).toEqual([72, 95, 68])
})

it('takes enough dark, opaque pixels over all lines for text', () => {
  const pixels = (count: number, grey: number, alpha = 255) =>
    new Uint8ClampedArray(Array.from({ length: count }, () => [grey, grey, grey, alpha]).flat())
  // Base font 39 asks for 55 pixels. 30 + 25 just reach that; below, 54 fall one short, since grey
  // 236 and alpha 7 do not count.
  expect(holdsText([pixels(30, 235), pixels(25, 0)], 39)).toBe(true)
  expect(holdsText([pixels(54, 0), pixels(99, 236), pixels(99, 0, 7)], 39)).toBe(false)
})
