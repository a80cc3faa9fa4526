/*
 * Builds the app for the current stage as a test of its own, with `build` defaulting to 'full'.
 */
import { test as base } from '@playwright/test'
import { currentStage } from './globalSetup.ts'
import type { Options } from './index.ts'
import { buildApp } from './stage.ts'

const test = base.extend<Options>({ build: ['full', { option: true }] })

test('the app builds', ({ build }) => buildApp(currentStage(), build))
