/*
 * Stamps a photo for the app and resolves the path of a file in which the band was found again.
 * The path goes from drawWatermarkForApp to stamp, which plans and draws, and on to
 * exportVerified, which encodes, stores and checks the file, format by format. Stored files lie in
 * STAMPED_FOLDER or, if that cannot be written, in temporary storage; discardPhotoFile knows both.
 * The web build shares persistStamped.
 */
import { planWatermark, sizeLimits, type WatermarkPlan } from '@/domain/watermark/plan'
import { tr } from '@/locales'
import { exportCanvas, inTurn, withCanvas, withPicture, type ImageFormat } from '@/platform/canvas'
import {
  releaseTempFile,
  removeFile,
  StorageFullError,
  uniqueName,
  writeFile,
  writeTempFile,
} from '@/platform/files'
import type { MediaSource } from '@/platform/media'
import { platformName } from '@/platform/runtime'
import { STAMPED_FOLDER } from '../upload/unsentFiles'
import { renderAppWatermarkCanvas } from './draw'
import { logFailure, logStage } from './log'
import { isOutputWatermarkMissing } from './verify'

export interface StampOptions {
  source: MediaSource
  timeText: string
  nickname: string
  isTranWater: boolean
  isCompress: boolean
}

/**
 * In order of preference: PNG is tried only after the JPEG has failed to export, to be stored or
 * to pass the check.
 */
const FORMATS: ImageFormat[] = ['jpg', 'png']
const COMPRESSED_QUALITY = 0.82

/** A reload, or the system, may empty the temporary folder while a photo still waits for the network. */
export async function persistStamped(image: Blob, format: ImageFormat): Promise<string> {
  const name = `wm_${uniqueName()}.${format}`
  try {
    await writeFile(STAMPED_FOLDER + name, image)
    return STAMPED_FOLDER + name
  } catch (error) {
    logFailure('watermark:persist:error', error)
    return writeTempFile(image, name).catch((failure: unknown) => {
      // A full storage keeps its own error so that callers can tell it apart. Any other failure
      // becomes an empty path, which exportVerified turns into an error.
      if (failure instanceof StorageFullError) throw failure
      return ''
    })
  }
}

/** Frees a chosen, compressed or stamped file. Any other path or address is left alone. */
export function discardPhotoFile(path: string) {
  // Stamped files are not temporary ones, so they are deleted directly. Nobody waits for the
  // deletion; a failure is only logged.
  if (!path.startsWith(STAMPED_FOLDER)) return releaseTempFile(path)
  removeFile(path).catch((error: unknown) => logFailure('watermark:discard:error', error))
}

async function exportVerified(canvas: HTMLCanvasElement, plan: WatermarkPlan, quality: number) {
  let lastError: unknown
  for (const format of FORMATS) {
    try {
      logStage('watermark:export:start', { format })
      const image = await exportCanvas(canvas, format, quality)
      if (!image) throw new Error(`canvas output empty (${format})`)
      const path = await persistStamped(image, format)
      if (!path) throw new Error(`watermark output path invalid (${format})`)
      const isMissing = await isOutputWatermarkMissing(path, plan)
      logStage('watermark:export:watermark-check', { path, isMissing })
      if (!isMissing) return { path, format }
      console.warn('[vy-file-upload] detected exported watermark missing, try next candidate')
      // The rejected file is removed before the next format is tried, or it would stay in the
      // folder with nothing pointing to it.
      discardPhotoFile(path)
      // Caught just below: it records the reason and lets the loop move on to the next format.
      throw new Error(`watermark output missing (${format})`)
    } catch (error) {
      logFailure('watermark:export:error', error)
      lastError = error
    }
  }
  // Reached only when both formats have failed, so the error is that of the PNG attempt.
  throw lastError
}

function stamp(picture: ImageBitmap, { source, timeText, nickname, isTranWater, isCompress }: StampOptions) {
  const isCamera = source === 'camera'
  // The limits depend on the platform and on isCompress, and the plan made from them fixes the
  // canvas size, the text layout and the later check.
  const plan = planWatermark(picture, sizeLimits[platformName][isCompress ? 'compressed' : 'full'], {
    notice: tr('此证件仅用于租车服务'),
    time: timeText,
    author: `${nickname}  ${isCamera ? tr('现场拍摄') : tr('相册上传')}`,
  })
  logStage('watermark:layout:ready', { platformName, ...plan })
  return withCanvas({ width: plan.totalWidth, height: plan.totalHeight }, (context) => {
    renderAppWatermarkCanvas(context, picture, plan, isTranWater ? `${timeText} ${nickname}` : undefined)
    // Only a camera photo with isCompress on is encoded at 0.82; an album photo keeps 1 even then,
    // though its size limits are the compressed ones.
    return exportVerified(context.canvas, plan, isCamera && isCompress ? COMPRESSED_QUALITY : 1)
  })
}

/**
 * Resolves a stamped file whose band has been read back. The photo is decoded once, drawn at its final
 * size and encoded at its final quality, so nothing needs compressing before or after.
 */
export async function drawWatermarkForApp(path: string, options: StampOptions) {
  logStage('watermark:draw:start', { path, source: options.source })
  // An empty path fails before any picture is opened, with a message that asks for a new choice if
  // the photo came from the album.
  if (!path) {
    throw new Error(
      options.source === 'album' ? tr('相册图片合成失败，请重新选择后重试') : tr('图片水印生成失败'),
    )
  }
  // Decoding, drawing, export and check form one job, since the picture and the canvas are used
  // only inside their callbacks.
  return inTurn(() => withPicture(path, (picture) => stamp(picture, options)))
}
