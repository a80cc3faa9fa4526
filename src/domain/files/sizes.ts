/*
 * Turns byte counts into short texts in B, KB or MB for files and caches.
 */
import { toNumber } from '@/domain/values'

const KB = 1024
export const MB = 1024 * KB

function inUnits(bytes: number): [amount: string, unit: string] {
  if (bytes < KB) return [String(bytes), 'B']
  // At 1536 bytes this gives 1.5 and KB, at 1048576 bytes 1.0 and MB.
  return bytes < MB ? [(bytes / KB).toFixed(1), 'KB'] : [(bytes / MB).toFixed(1), 'MB']
}

/** A file's size: "1.5KB". */
export const formatFileSize = (bytes?: number | null) => inUnits(Math.max(0, toNumber(bytes))).join('')

/** A cache's size: "1.5 KB". */
export const formatCacheSize = (bytes?: number | null) => inUnits(toNumber(bytes)).join(' ')
