/*
 * Sets up the journeys' stage first, as currentStage needs it, then builds all three apps before
 * anything is measured.
 */
import setUpStage, { currentStage } from '../../e2e/support/globalSetup.ts'
import { buildApp } from '../../e2e/support/stage.ts'

export default async function globalSetup() {
  const close = await setUpStage()
  await Promise.all((['shipped', 'full', 'floor'] as const).map((name) => buildApp(currentStage(), name)))
  // Playwright calls the returned function as teardown after the run.
  return close
}
