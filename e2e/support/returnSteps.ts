import type { App } from './app.ts'
import { addPhotos, answer } from './pickUpSteps.ts'

// Steps on the return and change-of-car forms, beside those that they share with the pick-up.

/** Opens a picker field and takes the entry that holds `text`. */
export async function pick(app: App, label: string, text: string) {
  await app.screen.getByRole('button', { name: label }).first().click()
  const sheet = app.page.getByRole('dialog', { name: label })
  await sheet.getByRole('searchbox').fill(text)
  await sheet.getByRole('option', { name: text }).click()
  await sheet.waitFor({ state: 'hidden' })
}

/** Everything that "检查车辆情况" requires, for a sound car with a full tank. */
export async function inspectCar(app: App) {
  await answer(app, '车辆现况', '完好')
  await answer(app, '全车玻璃情况', '完好')
  await answer(app, '是否满油', '是')
  for (const label of ['车辆照片', '玻璃图片', '油表照片', '钥匙确认']) await addPhotos(app, label)
}
