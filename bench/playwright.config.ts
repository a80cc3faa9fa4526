/*
 * Runs the benches one at a time on the journeys' settings, with a reporter that prints a table.
 */
import { defineConfig } from '@playwright/test'
import type { Options } from '../e2e/support/index.ts'
import journeys from '../playwright.config.ts'

/**
 * Rows are printed in this order. Each name selects the bench file to run, so a bench missing here
 * is not run.
 */
const tableOrder = [
  'startUp',
  'orders',
  'pickUp',
  'picker',
  'photo',
  'chat',
  'conversations',
  'bill',
  'longLists',
  'usedCar',
  'fleet',
  'heap',
]

export default defineConfig<Options>({
  projects: tableOrder.map((name) => ({ name, testMatch: `${name}.bench.ts` })),
  globalSetup: './support/globalSetup.ts',
  outputDir: '../test-results/bench',
  // Measurements that ran side by side would slow each other.
  workers: 1,
  timeout: 180_000,
  reporter: './support/reporter.ts',
  use: { ...journeys.use, build: 'shipped', recordsToasts: false },
})
