import { clamp } from '@/domain/values'

// The bars that move with the voice while it is recorded. Heights are in 750ths of the window's width.

export interface RecordWave {
  /** The input level, smoothed. */
  level: number
  heights: readonly number[]
}

const [LOWEST, HIGHEST] = [9, 72]
const FRAME_MS = 90
const RESTING_HALF = [9, 9, 10, 10, 11, 12, 13, 15, 17, 19, 21, 23]

export const restingWave: RecordWave = {
  level: 0,
  heights: [...RESTING_HALF, ...[...RESTING_HALF].reverse()],
}

const CENTRE = (restingWave.heights.length - 1) / 2

/** 1 in the middle, 0 at both ends. */
const centrality = (bar: number) => 1 - Math.abs(bar - CENTRE) / CENTRE

/** Looks random, from 0 to 1, but holds still for the length of a frame. */
function noise(bar: number, frame: number) {
  const value = 43758.5453 * Math.sin(12.9898 * (frame + 7) + 78.233 * (bar + 1))
  return value - Math.floor(value)
}

function barHeight(bar: number, level: number, frame: number) {
  const weight = 0.2 + 0.8 * centrality(bar)
  const grain = noise(bar, frame)
  const sway = Math.sin(0.68 * frame + 1.17 * bar) / 2
  const swell = level * (18 + 40 * weight) * (bar % 2 === 0 ? 0.94 : 1.04)
  const jitter = (0.9 * sway + 1.35 * (grain - 0.5)) * (0.4 + level * (2.8 + 3.2 * weight))
  const spike = grain > 0.84 ? (1.2 + 5.4 * level) * weight : 0
  return clamp(LOWEST + Math.round(9 * weight) + Math.round(swell + jitter + spike), LOWEST, HIGHEST)
}

/** The wave rises faster than it falls. */
export function pushRecordWaveLevel(wave: RecordWave, input: number, now: number): RecordWave {
  const gap = clamp(input, 0, 1) - wave.level
  const level = wave.level + gap * (gap > 0 ? 0.58 : 0.26)
  const frame = Math.floor(now / FRAME_MS)
  return { level, heights: wave.heights.map((_, bar) => barHeight(bar, level, frame)) }
}

export const recordBarOpacity = (bar: number, height: number) =>
  Math.min(1, 0.48 + 0.22 * centrality(bar) + height / 102)
