import { exportCanvas, fillBackground, inTurn, withCanvas, withPicture, type Size } from '../canvas'
import { writeTempFile } from '../files'

/** The size of a picture as it is shown, that is, turned upright. */
export const getImageInfo = (source: string | Blob): Promise<Size> =>
  inTurn(() => withPicture(source, ({ width, height }) => ({ width, height })))

/** Draws a picture at `size` and lends the encoder, which takes a quality from 0 to 1. */
function withJpegEncoder(
  source: string | Blob,
  sizeOf: (picture: Size) => Size,
  work: (encode: (quality: number) => Promise<Blob>) => Promise<Blob>,
): Promise<Blob> {
  const draw = (picture: ImageBitmap) =>
    withCanvas(sizeOf(picture), (context) => {
      const { canvas } = context
      fillBackground(context)
      context.drawImage(picture, 0, 0, canvas.width, canvas.height)
      return work(async (quality) => {
        const image = await exportCanvas(canvas, 'jpg', quality)
        if (!image) throw new Error('compressImage:fail no output')
        return image
      })
    })
  return inTurn(() => withPicture(source, draw))
}

/** Encodes a picture anew as JPEG at a quality from 0 to 100, into a temporary file. */
export async function compressImage(path: string, quality: number): Promise<string> {
  const image = await withJpegEncoder(
    path,
    (size) => size,
    (encode) => encode(quality / 100),
  )
  return writeTempFile(image, 'compressed.jpg')
}

interface SizeTarget {
  kilobytes: number
  /** A result of at least this share of the target is close enough. */
  accuracy?: number
  /** The factor for both sides. */
  scale?: number
}

const SEARCH_STEPS = 7

/** The best JPEG within a target size, found by halving the range of qualities. */
export function compressImageToSize(source: string | Blob, target: SizeTarget): Promise<Blob> {
  const { kilobytes, accuracy = 0.9, scale = 1 } = target
  const limit = kilobytes * 1024
  const scaled = (side: number) => Math.max(1, Math.round(side * scale))

  return withJpegEncoder(
    source,
    ({ width, height }) => ({ width: scaled(width), height: scaled(height) }),
    async (encode) => {
      let [low, high] = [0, 1]
      let best: Blob | undefined
      for (let step = 0; step < SEARCH_STEPS && (best?.size ?? 0) < limit * accuracy; step++) {
        const quality = (low + high) / 2
        const image = await encode(quality)
        if (image.size > limit) high = quality
        else [low, best] = [quality, image]
      }
      return best ?? encode(high)
    },
  )
}
