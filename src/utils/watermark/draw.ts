import type { WatermarkLine } from '@/domain/watermark/layout'
import type { WatermarkPlan } from '@/domain/watermark/plan'
import { fillBackground } from '@/platform/canvas'

type Context = CanvasRenderingContext2D

/** Overprinting makes the text bold in any font the phone has. */
// prettier-ignore
const NORMAL_OFFSETS = [[0, 0], [0.55, 0], [-0.55, 0], [0, 0.5], [0, -0.5]] as const
const BOLD_OFFSETS = {
  normal: NORMAL_OFFSETS,
  strong: [...NORMAL_OFFSETS, [0.45, 0.45], [-0.45, -0.45]],
} as const

/** Runs `draw` with the origin at (x, y) and turned by `degrees`. */
export function drawTurned(context: Context, x: number, y: number, degrees: number, draw: () => void) {
  context.save()
  context.translate(x, y)
  context.rotate((degrees * Math.PI) / 180)
  draw()
  context.restore()
}

function drawBottomBoldText(context: Context, { text, color, fontSize, mode, x, y }: WatermarkLine) {
  context.textBaseline = 'top'
  context.fillStyle = color
  context.font = `${fontSize}px sans-serif`
  for (const [dx, dy] of BOLD_OFFSETS[mode]) context.fillText(text, x + dx, y + dy)
}

function drawTransparentWatermark(context: Context, plan: WatermarkPlan, text: string) {
  const { drawWidth: width, drawHeight: height, baseFont } = plan
  const rowStep = Math.max(120, Math.round(height / 4))
  const columnStep = Math.max(180, Math.round(width / 2.1))
  context.save()
  context.globalAlpha = 0.16
  context.fillStyle = '#000000'
  context.font = `${Math.max(14, Math.round(baseFont * 0.72))}px sans-serif`
  for (let y = -height; y < 2 * height; y += rowStep) {
    for (let x = -width; x < 2 * width; x += columnStep) {
      drawTurned(context, x, y, -18, () => context.fillText(text, 0, 0))
    }
  }
  context.restore()
}

/** The photo with its band, and with `tiledText` faintly all over it when one is given. */
export function renderAppWatermarkCanvas(
  context: Context,
  picture: ImageBitmap,
  plan: WatermarkPlan,
  tiledText?: string,
) {
  fillBackground(context)
  context.drawImage(picture, 0, 0, plan.drawWidth, plan.drawHeight)
  if (tiledText) drawTransparentWatermark(context, plan, tiledText)
  for (const line of plan.textLayout.lines) drawBottomBoldText(context, line)
}
