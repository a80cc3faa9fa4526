import { isHeic } from '@/domain/files/objectStore'
import { readFile, toDataUrl } from '@/platform/files'
import { compressImage, compressImageToSize } from '@/platform/media'
import { isAppRuntime } from '@/platform/runtime'
import { nowText } from '@/utils/clock'
import { findDamage } from '../findDamage'
import { imageAddWaterBak } from './bands'
import { logFailure } from './log'
import { drawWatermarkForApp, persistStamped, type StampOptions } from './stamp'
import { imageAddWater } from './tiled'

/** Without a `timeText`, the photo is stamped with the present time. */
export type PhotoOptions = Omit<StampOptions, 'timeText'> & { isWater: boolean; timeText?: string }

const JPEG_QUALITY = 96

const stampOptions = (options: PhotoOptions) => ({ ...options, timeText: options.timeText ?? nowText() })

async function prepareAppImage(path: string, options: PhotoOptions): Promise<string> {
  if (options.isWater) return (await drawWatermarkForApp(path, stampOptions(options))).path
  if (options.source !== 'camera' && !isHeic(path)) return path
  return compressImage(path, JPEG_QUALITY).catch((error: unknown) => {
    logFailure('prepare-app-image:compress:error', error)
    return path
  })
}

async function prepareH5Image(path: string, options: PhotoOptions): Promise<string> {
  if (!options.isWater) return path
  const { nickname, source, timeText, isTranWater, isCompress } = stampOptions(options)
  const file = await readFile(path)
  const stamp = [nickname, source === 'camera' ? 1 : 2, isCompress, file.size, timeText] as const
  const picture = isTranWater ? await imageAddWater(await toDataUrl(file), ...stamp) : path
  const stamped = await imageAddWaterBak(picture, ...stamp)
  const image = await compressImageToSize(stamped, { kilobytes: isCompress ? 300 : 700, scale: 0.5 })
  return persistStamped(image, 'jpg')
}

const prepare = isAppRuntime ? prepareAppImage : prepareH5Image

/** Resolves the file to upload for a chosen photo: a new one, or the chosen one when it needs no work. */
export async function preparePhoto(path: string, options: PhotoOptions): Promise<string> {
  // No stamp can be drawn on a damaged photo anyway.
  const damage = !options.isWater && (await findDamage(path))
  if (damage) throw new Error(damage)
  return prepare(path, options)
}
