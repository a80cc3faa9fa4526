import type { App } from './app.ts'
import { button } from './pickUpSteps.ts'

/** Takes a decision on the record detail that is on screen. */
export async function decide(app: App, decision: '通过' | '不通过', remark = '') {
  await button(app.screen, decision).click()
  await app.screen.getByPlaceholder('审核备注').fill(remark)
  await button(app.screen, '确认').click()
}
