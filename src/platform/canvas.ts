import { readFile } from './files'

export type ImageFormat = 'jpg' | 'png'

export interface Size {
  width: number
  height: number
}

/**
 * Lends a canvas for the length of `work`. Afterwards it is shrunk to nothing, because iOS counts the
 * pixels of every canvas that has not been collected against a small budget.
 */
export async function withCanvas<Result>(
  { width, height }: Size,
  work: (context: CanvasRenderingContext2D) => Result | Promise<Result>,
): Promise<Result> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  try {
    // Kept off the GPU: every one of these canvases is read back or exported.
    const context = canvas.getContext('2d', { willReadFrequently: true })
    if (!context) throw new Error('Canvas is not available')
    context.imageSmoothingQuality = 'medium'
    return await work(context)
  } finally {
    canvas.width = canvas.height = 0
  }
}

/** Lends a picture, decoded off the main thread and turned upright, for the length of `work`. */
export async function withPicture<Result>(
  source: string | Blob,
  work: (picture: ImageBitmap) => Result | Promise<Result>,
): Promise<Result> {
  const picture = await createImageBitmap(typeof source === 'string' ? await readFile(source) : source)
  try {
    return await work(picture)
  } finally {
    picture.close()
  }
}

/** What is left transparent would turn black in a JPEG. */
export function fillBackground(context: CanvasRenderingContext2D, color = 'white') {
  context.fillStyle = color
  context.fillRect(0, 0, context.canvas.width, context.canvas.height)
}

/** `quality` runs from 0 to 1. Null when the canvas gives no image. */
export const exportCanvas = (canvas: HTMLCanvasElement, format: ImageFormat, quality?: number) =>
  new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, format === 'png' ? 'image/png' : 'image/jpeg', quality),
  )

let lastTurn: Promise<unknown> = Promise.resolve()

/** Runs jobs one after another, app-wide: a decoded camera photo takes some 50 MB. Do not nest. */
export function inTurn<Result>(job: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(job)
  lastTurn = Promise.allSettled([turn])
  return turn
}
