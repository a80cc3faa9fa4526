import setUpStage, { currentStage } from '../../e2e/support/globalSetup.ts'
import { buildApp } from '../../e2e/support/stage.ts'

export default async function globalSetup() {
  const close = await setUpStage()
  await Promise.all([buildApp(currentStage(), 'shipped'), buildApp(currentStage(), 'floor')])
  return close
}
