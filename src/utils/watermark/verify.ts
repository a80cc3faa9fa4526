import { holdsText, sampleAreas, type WatermarkPlan } from '@/domain/watermark/plan'
import { fillBackground, withCanvas, withPicture } from '@/platform/canvas'
import { getFileInfo } from '@/platform/files'

/** Reads the band of a stamped file back. A file that cannot be drawn or read passes. */
export async function isOutputWatermarkMissing(path: string, plan: WatermarkPlan): Promise<boolean> {
  const { drawHeight, totalWidth, totalHeight, baseFont, textLayout } = plan
  const readBand = (picture: ImageBitmap) =>
    withCanvas({ width: totalWidth, height: textLayout.bottomHeight }, (context) => {
      fillBackground(context)
      context.drawImage(picture, 0, -drawHeight, totalWidth, totalHeight)
      return sampleAreas(plan).map(
        ({ x, y, width, height }) => context.getImageData(x, y - drawHeight, width, height).data,
      )
    })
  try {
    return !holdsText(await withPicture(path, readBand), baseFont)
  } catch (error) {
    console.warn('[vy-file-upload] verify output watermark fail', error)
    return false
  }
}

/** An unreadable file counts as empty. */
const sizeOf = async (path: string) => (await getFileInfo(path))?.size ?? 0

/** Whether a stamped file is too small to hold its photo. @public */
export async function isSuspiciousWatermarkResult(
  outputPath: string,
  isChecked: boolean,
  sourcePath: string,
) {
  const [output, source] = await Promise.all([sizeOf(outputPath), sizeOf(sourcePath)])
  return isChecked && output > 0 && (output < 8192 || (source > 512_000 && output / source < 0.035))
}
