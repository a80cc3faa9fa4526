import { exportCanvas, withCanvas } from '@/platform/canvas'
import { writeTempFile } from '@/platform/files'

export interface QrCodeLook {
  /** Of the dark modules. */
  color?: string
  /** Written across the middle; the code's error correction makes up for what it covers. */
  label?: string
}

const SIZE = 800
const MARGIN = 30
const PAPER = '#ffffff'
const LABEL = { fontSize: 36, height: 82, color: '#3b82f6' }

export function labelBoxWidth(label: string) {
  const textWidth = Math.round(LABEL.fontSize * label.length * 0.62)
  return Math.min(620, Math.max(220, textWidth + 32))
}

function drawModules(context: CanvasRenderingContext2D, modules: boolean[][]) {
  // Whole pixels, or seams of smoothed grey would show between the modules.
  const edge = (index: number) => MARGIN + Math.round((index * (SIZE - 2 * MARGIN)) / modules.length)
  modules.forEach((row, y) =>
    row.forEach((isDark, x) => {
      if (isDark) context.fillRect(edge(x), edge(y), edge(x + 1) - edge(x), edge(y + 1) - edge(y))
    }),
  )
}

function drawLabel(context: CanvasRenderingContext2D, label: string) {
  const width = labelBoxWidth(label)
  context.fillStyle = PAPER
  context.fillRect((SIZE - width) / 2, (SIZE - LABEL.height) / 2, width, LABEL.height)
  context.fillStyle = LABEL.color
  context.font = `${LABEL.fontSize}px sans-serif`
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillText(label, SIZE / 2, SIZE / 2, width)
}

/** Resolves the path of a temporary PNG, which the caller releases. */
export async function drawQrCode(text: string, { color = '#000000', label }: QrCodeLook = {}) {
  const { encode } = await import('uqr')
  const { data: modules } = encode(text, { ecc: 'H', border: 0 })
  const picture = await withCanvas({ width: SIZE, height: SIZE }, (context) => {
    context.fillStyle = PAPER
    context.fillRect(0, 0, SIZE, SIZE)
    context.fillStyle = color
    drawModules(context, modules)
    if (label) drawLabel(context, label)
    return exportCanvas(context.canvas, 'png')
  })
  if (!picture) throw new Error('The canvas gave no picture')
  return writeTempFile(picture, 'qr-code.png')
}
