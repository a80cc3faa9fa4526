import { buildWatermarkBottomLayout, type BandTexts, type WatermarkLayout } from './layout'

export interface WatermarkPlan {
  drawWidth: number
  drawHeight: number
  baseFont: number
  /** Those of the canvas, which is wider than a narrow picture where the text is. */
  totalWidth: number
  totalHeight: number
  textLayout: WatermarkLayout
}

interface SizeLimits {
  width: number
  height: number
  pixels: number
  /** Picture and band together. */
  totalHeight: number
}

export const sizeLimits = {
  ios: {
    compressed: { width: 960, height: 1560, pixels: 1_500_000, totalHeight: 1400 },
    full: { width: 1280, height: 2080, pixels: 2_200_000, totalHeight: 1400 },
  },
  android: {
    compressed: { width: 1080, height: 1800, pixels: 2_000_000, totalHeight: 1600 },
    full: { width: 1440, height: 2400, pixels: 3_000_000, totalHeight: 1600 },
  },
}

const MAX_SHRINK_STEPS = 8
const MIN_SCALE = 0.01

export function planWatermark(
  { width, height }: { width: number; height: number },
  limits: SizeLimits,
  texts: BandTexts,
): WatermarkPlan {
  function planAt(scale: number): WatermarkPlan {
    const scaled = (side: number) => Math.max(1, Math.round(side * Math.max(scale, MIN_SCALE)))
    const [drawWidth, drawHeight] = [scaled(width), scaled(height)]
    const baseFont = Math.max(26, Math.round(drawWidth * 0.036))
    const textLayout = buildWatermarkBottomLayout({ width: drawWidth, height: drawHeight }, baseFont, texts)
    const totalWidth = Math.max(drawWidth, textLayout.width)
    const totalHeight = drawHeight + textLayout.bottomHeight
    return { drawWidth, drawHeight, baseFont, textLayout, totalWidth, totalHeight }
  }

  const pixelScale = Math.sqrt(limits.pixels / (width * height))
  let scale = Math.min(1, limits.width / width, limits.height / height, pixelScale)
  let plan = planAt(scale)
  // The band does not shrink in step with the picture, so one correction may fall short.
  for (let step = 0; step < MAX_SHRINK_STEPS && plan.totalHeight > limits.totalHeight; step++) {
    scale = (scale * limits.totalHeight) / plan.totalHeight
    plan = planAt(scale)
  }
  return plan
}

/** Where the text of each line must be found when the stamped file is read back. */
export function sampleAreas({ drawHeight, totalWidth, totalHeight, textLayout }: WatermarkPlan) {
  return textLayout.lines.map((line) => {
    const x = Math.max(0, Math.round(line.x - line.fontSize * 0.12))
    const y = Math.max(drawHeight, Math.round(line.y - line.lineHeight * 0.12))
    const width = Math.max(40, Math.min(totalWidth - x, Math.round(line.width + line.fontSize * 0.48)))
    return { x, y, width, height: Math.max(1, Math.min(totalHeight - y, line.lineHeight)) }
  })
}

/** Takes the RGBA bytes of the sample areas. */
export function holdsText(samples: Uint8ClampedArray[], baseFont: number): boolean {
  let missingDarkPixels = Math.max(32, Math.round(baseFont * 1.4))
  for (const bytes of samples) {
    for (let at = 0; at < bytes.length; at += 4) {
      const mean = ((bytes[at] ?? 0) + (bytes[at + 1] ?? 0) + (bytes[at + 2] ?? 0)) / 3
      if (mean < 236 && (bytes[at + 3] ?? 0) >= 8 && --missingDarkPixels === 0) return true
    }
  }
  return false
}
