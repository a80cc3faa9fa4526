/*
 * Covers a whole picture with slanted, faint copies of a three-line stamp. The picture is loaded
 * by imageAddWater from a data address, copied to a canvas of its own size, stamped by
 * drawWatermark and returned as a PNG data address. The grid runs out from the centre in both
 * directions, far enough to reach the corners. The notice and the camera's source number are
 * shared with the band code.
 */
import { withCanvas, withPicture } from '@/platform/canvas'
import { todayText } from '@/utils/clock'
import { errorText } from '@/utils/request'
import { drawTurned } from './draw'

/** The stamps of the web build read the same in every language. */
export const NOTICE = '此证件仅用于租车服务'
/** The source number of a camera photo; any other means the album. */
export const FROM_CAMERA = 1

interface StampTexts {
  text?: string
  time?: string
  name?: string
  source?: string
}

/** The three lines, faint and slanted, repeated over the whole picture. @public */
export function drawWatermark(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  texts: StampTexts,
) {
  const notice = texts.text || NOTICE
  const time = texts.time || todayText()
  const author = `${texts.name || '未知用户'} ${texts.source || '上传'}`
  // Pictures with a shorter side under 800 get the larger fonts.
  const [font, smallFont] = Math.min(width, height) < 800 ? [28, 22] : [20, 16]
  const lineStep = font * 1.6
  const setFont = (size: number) => (context.font = `${size}px Arial, sans-serif`)

  function drawCopy() {
    setFont(font)
    // The lines sit around the origin, which drawTurned has moved to the copy's centre: at font 28
    // they are at -44.8, 0 and 44.8.
    context.fillText(notice, 0, -lineStep)
    setFont(smallFont)
    context.fillText(time, 0, 0)
    context.fillText(author, 0, lineStep)
  }

  context.save()
  context.fillStyle = 'rgba(0, 0, 0, 0.2)'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  setFont(font)
  // The width is measured in the current font, so setFont must come first.
  const columnStep = context.measureText(notice).width + font * 20
  const rowStep = 3 * lineStep + font * 20
  const diagonal = Math.hypot(width, height)
  // Steps to each side of the centre. For 600 by 800 the diagonal is 1000 and the row step 694.4,
  // so rows is 2 and five rows are drawn.
  const [columns, rows] = [Math.ceil(diagonal / columnStep), Math.ceil(diagonal / rowStep)]
  for (let row = -rows; row <= rows; row++) {
    for (let column = -columns; column <= columns; column++) {
      // Odd rows move half a step sideways. For negative odd rows the remainder is -1, which is
      // truthy as well, so the pattern holds above the centre.
      const x = width / 2 + (column + (row % 2 ? 0.5 : 0)) * columnStep
      drawTurned(context, x, height / 2 + row * rowStep, -15, drawCopy)
    }
  }
  context.restore()
}

/** Takes a data address and resolves that of the stamped PNG. */
export async function imageAddWater(
  picture: string,
  name: string,
  sourceNumber: number,
  _isCompress: boolean,
  _size: number,
  time: string,
) {
  if (!picture.startsWith('data:image/')) throw new Error('无效的图片base64数据')
  const source = sourceNumber === FROM_CAMERA ? '相机拍摄' : '相册上传'
  let isLoaded = false
  try {
    return await withPicture(picture, (image) => {
      // Set once the picture has been decoded; the catch below uses it to tell a failed load from
      // a failed drawing or export.
      isLoaded = true
      return withCanvas(image, (context) => {
        context.drawImage(image, 0, 0)
        drawWatermark(context, image.width, image.height, { time, name, source })
        return context.canvas.toDataURL('image/png')
      })
    })
  } catch (cause) {
    if (isLoaded) throw new Error(`Canvas转base64失败: ${errorText(cause)}`, { cause })
    console.error('图片加载失败:', cause)
    const isAborted = cause instanceof Error && cause.name === 'AbortError'
    throw new Error(isAborted ? '图片加载被中止' : `图片加载失败: ${errorText(cause)}`, { cause })
  }
}
