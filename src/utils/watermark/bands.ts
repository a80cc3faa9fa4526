/*
 * Adds a band below a picture, with a notice, a time and an author line, and resolves the whole as
 * a JPEG. Each exported function differs only in its bandFor, which turns the picture's size into
 * a Band: height, placed lines and quality. The shared path is addBand, which loads the picture
 * and only then calls bandFor, and drawBand, which paints and exports. Text positions count from
 * the top of the picture, so each function adds the picture's height to reach the band.
 */
import { buildWatermarkBottomLayout, WEB_FLOORS } from '@/domain/watermark/layout'
import { exportCanvas, fillBackground, withCanvas, withPicture, type Size } from '@/platform/canvas'
import { nowText } from '@/utils/clock'
import { FROM_CAMERA, NOTICE } from './tiled'

interface BandOptions {
  quality?: number
  watermarkFontSize?: number
  insertHeight?: number
  backgroundColor?: string
}

interface Band {
  height: number
  lines: { text: string; color: string; font: string; x: number; y: number }[]
  baseline: CanvasTextBaseline
  quality: number
  /** The band is measured on the picture enlarged by this factor. */
  enlargement?: number
}

const authorLine = (name: string, source: number) =>
  `${name}  ${source === FROM_CAMERA ? '现场拍摄' : '相册上传'}`
const bold = (size: number) => `bold ${size}px Arial`
const pixelRatio = () => window.devicePixelRatio || 1

function drawBand(picture: ImageBitmap, band: Band, backgroundColor?: string): Promise<Blob> {
  const { lines, baseline, quality, enlargement = 1 } = band
  // Band measures are in enlarged units and the canvas is not: with an enlargement of 2, a band of
  // 300 adds 150 pixels.
  const size = { width: picture.width, height: picture.height + band.height / enlargement }
  return withCanvas(size, async (context) => {
    fillBackground(context, backgroundColor)
    context.drawImage(picture, 0, 0)
    // Scaling has to follow drawImage. The picture keeps its own pixels, while the text below is
    // placed in enlarged units and shrunk to fit.
    context.scale(1 / enlargement, 1 / enlargement)
    context.textBaseline = baseline
    for (const { text, color, font, x, y } of lines) {
      Object.assign(context, { fillStyle: color, font })
      context.fillText(text, x, y)
    }
    const image = await exportCanvas(context.canvas, 'jpg', quality)
    if (!image) throw new Error('Canvas to Blob conversion failed')
    return image
  })
}

async function addBand(address: string, bandFor: (picture: Size) => Band, backgroundColor?: string) {
  let failure = '获取图片信息失败:'
  try {
    return await withPicture(address, (picture) => {
      // The callback runs once the picture has loaded, so from here a failure is logged as one of
      // drawing, not of loading.
      failure = '生成水印失败:'
      return drawBand(picture, bandFor(picture), backgroundColor)
    })
  } catch (error) {
    console.error(failure, error)
    throw error
  }
}

/** A JPEG with a band of fixed proportions. @public */
export function imageAddWater1(address: string, name: string, source: number): Promise<Blob> {
  const ratio = pixelRatio()
  return addBand(address, ({ height }) => {
    const line = (text: string, color: string, size: number, offset: number) => {
      // With a ratio of 2 and a height of 1000, the notice has its baseline at 1160 and the band
      // ends at 1500.
      return { text, color, font: `${size * ratio}px Arial`, x: 100, y: height + offset * ratio }
    }
    const lines = [
      line(NOTICE, '#333', 50, 80),
      line(nowText(), '#111', 70, 160),
      line(authorLine(name, source), '#666', 40, 220),
    ]
    return { height: 250 * ratio, lines, baseline: 'alphabetic', quality: 0.8 }
  })
}

/** A JPEG with a band of fixed height, encoded for about 500 KB of the `size` bytes it came with. @public */
export function imageAddWater515(
  address: string,
  name: string,
  source: number,
  _isCompress: boolean,
  size: number,
  { quality, watermarkFontSize = 40, insertHeight = 600, backgroundColor }: BandOptions = {},
): Promise<Blob> {
  const font = watermarkFontSize * pixelRatio()
  function bandFor({ height }: Size): Band {
    const line = (text: string, color: string, share: number, offset: number) => {
      // Sizes and offsets are shares of one font size. At 40 the time line is 56 px high and
      // starts 72 px below the picture.
      return { text, color, font: bold(font * share), x: font, y: height + font * offset }
    }
    const lines = [
      line(NOTICE, '#333', 1, 0.6),
      line(nowText(), '#111', 1.4, 1.8),
      line(authorLine(name, source), '#666', 0.9, 3.4),
    ]
    // The heavier the file, the lower the quality: 2,048,000 bytes give 0.25. A quality passed as
    // 0 counts as not given.
    return { height: insertHeight, lines, baseline: 'top', quality: quality || 512_000 / size }
  }
  return addBand(address, bandFor, backgroundColor)
}

/** A JPEG with a band whose fonts and margins follow the picture's size. */
export function imageAddWaterBak(
  address: string,
  name: string,
  source: number,
  _isCompress: boolean,
  _size: number,
  time: string,
  { watermarkFontSize = 40, backgroundColor }: BandOptions = {},
): Promise<Blob> {
  function bandFor({ width, height }: Size): Band {
    // Raises the shorter side to 1400 for the layout and never shrinks: 700 by 1000 gives 2, and a
    // shorter side of 1400 or more gives 1.
    const enlargement = Math.max(1, 1400 / Math.min(width, height))
    const enlarged = { width: width * enlargement, height: height * enlargement }
    // An enlarged width of 1400 gives 50 (50.4 rounded), which beats the default minimum of 40.
    const baseFont = Math.max(watermarkFontSize, Math.round(enlarged.width * 0.036))
    const texts = { notice: NOTICE, time, author: authorLine(name, source) }
    const layout = buildWatermarkBottomLayout(enlarged, baseFont, texts, WEB_FLOORS)
    const lines = layout.lines.map((line) => ({ ...line, font: bold(line.fontSize) }))
    // Full quality here, because preparePhoto brings the result down to its target size
    // afterwards.
    return { height: layout.bottomHeight, lines, baseline: 'top', quality: 1, enlargement }
  }
  return addBand(address, bandFor, backgroundColor)
}
