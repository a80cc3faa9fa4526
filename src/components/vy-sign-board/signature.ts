import { withCanvas } from '@/platform/canvas'
import { fromBase64, writeTempFile } from '@/platform/files'
import { nowText } from '@/utils/clock'

export interface SignImage {
  sid: string
  /** A temporary file. */
  path: string
  base64: string
}

declare module '@/platform/bus' {
  interface AppEvents {
    getSignImg: SignImage
  }
}

export const INK_COLOR = '#111111'
const MARK_COLOR = '#8a94a3'
const MARK_FONT = 16
const MARK_MARGIN = 16

/** The date line and the time line of this moment. */
export const currentMark = () => nowText().split(' ')

/** Writes the lines into the corner that is the signer's bottom right. */
export function paintMark(canvas: HTMLCanvasElement, lines: string[], isTurned: boolean) {
  const context = canvas.getContext('2d')
  if (!context) return
  context.save()
  context.translate(isTurned ? 0 : canvas.offsetWidth, canvas.offsetHeight)
  if (isTurned) context.rotate(Math.PI / 2)
  Object.assign(context, { fillStyle: MARK_COLOR, font: `${MARK_FONT}px sans-serif`, textAlign: 'right' })
  lines.forEach((line, row) => {
    context.fillText(line, -MARK_MARGIN, -MARK_MARGIN - (lines.length - 1 - row) * MARK_FONT * 1.3)
  })
  context.restore()
}

/** The drawing as a PNG, the right way up. */
export async function exportSignature(canvas: HTMLCanvasElement, isTurned: boolean) {
  const size = isTurned ? { width: canvas.height, height: canvas.width } : canvas
  const base64 = await withCanvas(size, (context) => {
    if (isTurned) context.setTransform(0, -1, 1, 0, 0, canvas.width)
    context.drawImage(canvas, 0, 0)
    return context.canvas.toDataURL('image/png')
  })
  return { base64, path: await writeTempFile(fromBase64(base64), 'sign.png') }
}
