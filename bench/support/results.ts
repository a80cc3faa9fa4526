/*
 * Gathers samples and turns them into results for the table. A bench collects samples with repeat
 * and hands them to a report function, which reduces them to one value and attaches it to the
 * running test for the reporter to read.
 */
import { test } from '@playwright/test'

export interface Result {
  work: string
  value: number
  budget: number
  unit: 'ms' | 'kB' | '×' | '%' | 'px' | 'tasks' | 'photos'
  /** What the value was worked out from. */
  detail?: string
}

/**
 * Works only while a test runs, as test.info() throws elsewhere. Annotations hold text, hence the
 * JSON.
 */
export function report(result: Result) {
  test.info().annotations.push({ type: 'result', description: JSON.stringify(result) })
}

/**
 * Takes the upper of the two middle values for an even count: 1, 2, 3, 4 gives 3. No values give
 * NaN.
 */
function median(values: number[]) {
  const sorted = values.toSorted((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)] ?? NaN
}

export function reportTimes(work: string, times: number[], budget: number) {
  const detail = `${times.length} runs, ${Math.min(...times).toFixed()} to ${Math.max(...times).toFixed()} ms`
  report({ work, value: median(times), budget, unit: 'ms', detail })
}

/**
 * Divides the two medians, and does not pair the runs: 300 ms against 200 ms is 1.5.
 */
export function reportRatio(work: string, times: number[], floorTimes: number[], budget: number) {
  const [time, floor] = [median(times), median(floorTimes)]
  const detail = `${times.length} runs, ${time.toFixed()} ms against ${floor.toFixed()} ms`
  report({ work, value: time / floor, budget, unit: '×', detail })
}

/**
 * Awaits each sample before starting the next, so measurements never overlap; `index` counts from
 * 0.
 */
export async function repeat<Sample>(count: number, measure: (index: number) => Promise<Sample>) {
  const samples: Sample[] = []
  while (samples.length < count) samples.push(await measure(samples.length))
  return samples
}

/**
 * A task exactly at the limit is allowed: 48, 50 and 63 with a limit of 50 report one task, "63
 * ms". The budget is 0, so that one already misses it.
 */
export function reportLongTasks(work: string, durations: number[], limit: number) {
  const tooLong = durations.filter((duration) => duration > limit)
  const detail = tooLong.map((duration) => `${duration} ms`).join(', ')
  report({ work: `${work}: tasks over ${limit} ms`, value: tooLong.length, budget: 0, unit: 'tasks', detail })
}
