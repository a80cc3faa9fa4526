import { openStage, type Stage } from './stage.ts'

/** The workers learn of the stage through the environment they inherit. */
export const currentStage = (): Stage => JSON.parse(process.env.E2E_STAGE ?? '')

export default async function globalSetup() {
  const { stage, close } = await openStage()
  process.env.E2E_STAGE = JSON.stringify(stage)
  return close
}
