import { expect } from '@playwright/test'
import type { App } from './app.ts'
import { addPhotos, answer, input, pick, signAsCustomer, tapSubmit } from './formSteps.ts'
import { button } from './screen.ts'
import { retype } from './typing.ts'

const orderQuestion = (app: App) => app.page.getByRole('dialog', { name: '注意' })

/** Confirms the plate that the question shows, which comes by itself when the order arrives late. */
export async function confirmPlate(app: App) {
  await expect(orderQuestion(app)).toContainText(/车牌号：\s*\S/)
  await button(orderQuestion(app), '确认').click()
}

/** The number is all there is to confirm while the order has not arrived. */
export async function confirmOrder(app: App, { isLoaded = true } = {}) {
  await button(app, '确认').click()
  if (isLoaded) await confirmPlate(app)
  else await button(orderQuestion(app), '确认').click()
  await expect(button(app, '已确认')).toBeDisabled()
}

export async function explainContract(app: App) {
  await button(app, '讲解合约').click()
  await app.page.getByRole('button', { name: '已完成阅读' }).click()
}

/** Everything that "手续办理" requires, for a car without an ETC card. */
export async function fillProcedures(app: App) {
  for (const label of ['证件上传', '车辆照片', '玻璃照片', '油表照片']) await addPhotos(app, label)
  await answer(app, '车辆现况', '完好')
  await answer(app, '是否需要ETC卡', '否')
  await answer(app, '是否满油', '是')
}

/** Everything that "检查车辆情况" requires, for a sound car with a full tank. */
export async function inspectCar(app: App) {
  await answer(app, '车辆现况', '完好')
  await answer(app, '全车玻璃情况', '完好')
  await answer(app, '是否满油', '是')
  for (const label of ['车辆照片', '玻璃图片', '油表照片', '钥匙确认']) await addPhotos(app, label)
}

/** Key by key, since each key shares the total out anew. */
export const enterAmount = (app: App, name: string, amount: string) => retype(input(app, name), amount)

export async function fillPickUp(app: App) {
  await confirmOrder(app)
  await fillProcedures(app)
  await explainContract(app)
  await signAsCustomer(app)
}

export async function fillReturn(app: App) {
  await confirmOrder(app)
  await inspectCar(app)
}

export async function fillChange(app: App) {
  await pick(app, '订单号', 'MV260841003')
  await answer(app, '换车类型', '事故换车')
  await pick(app, '(新)车牌号', '77-43')
  await answer(app, '是否更换ETC卡', '否')
}

/** A line of `payDetails`, as it reaches the server. */
export const paid = (payType: number, amount: number | string) => ({ payType, amount, currency: 'JPY' })

/** The app has changed the total by itself: the first tap shows it, and only the second sends it. */
export async function sendNewTotal(app: App, total: number) {
  await expect(input(app, '实收金额')).toHaveValue(`${total}`)
  await tapSubmit(app)
  await app.expectToast('金额已变化，请确认后重新提交')
  await expect(input(app, '实收金额')).toBeInViewport()
  await tapSubmit(app)
}
