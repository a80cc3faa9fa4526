/*
 * Runs the end-to-end tests in parallel, sorted by file suffix into one project per build. Each
 * project depends on a setup project that makes its build, and both receive the build's name as an
 * option.
 */
import { defineConfig } from '@playwright/test'
import { hasHands, slowness } from './e2e/support/hands.ts'
import type { Options } from './e2e/support/index.ts'
import { launchOptions, phone } from './e2e/support/phone.ts'
import type { BuildName } from './e2e/support/stage.ts'

/**
 * The lookbehind keeps suffixed files out of `full`: `login.e2e.ts` matches the first pattern,
 * `login.web.e2e.ts` just the third.
 */
const journeys: [BuildName, RegExp][] = [
  ['full', /(?<!\.shipped|\.web|\.probe|\.appProbe)\.e2e\.ts$/],
  ['shipped', /\.shipped\.e2e\.ts$/],
  ['web', /\.web\.e2e\.ts$/],
  ['probe', /\.probe\.e2e\.ts$/],
  ['appProbe', /\.appProbe\.e2e\.ts$/],
]

/**
 * Taken out of the device settings because `contextOptions` decides it: with hands, motion stays
 * on.
 */
const { reducedMotion, ...device } = phone
/** Hands take their time, and a slow phone takes more. */
const patience = 1 + slowness

export default defineConfig<Options>({
  testDir: 'e2e',
  globalSetup: './e2e/support/globalSetup.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '75%',
  timeout: 60_000 * patience,
  expect: { timeout: 10_000 * patience },
  reporter: 'list',
  use: {
    ...device,
    contextOptions: { reducedMotion: hasHands ? 'no-preference' : reducedMotion },
    launchOptions,
    actionTimeout: 15_000 * patience,
    screenshot: 'only-on-failure',
  },
  // A build is made only when a selected journey depends on it.
  projects: journeys.flatMap(([build, testMatch]) => [
    { name: `build-${build}`, testMatch: 'build.setup.ts', timeout: 180_000, use: { build } },
    { name: build, testMatch, dependencies: [`build-${build}`], use: { build } },
  ]),
})
