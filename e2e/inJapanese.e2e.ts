import type { App } from './support/app.ts'
import { answer, choose, field, input, picker, tick } from './support/formSteps.ts'
import { enterAmount, paid } from './support/handoverSteps.ts'
import { expect, test } from './support/index.ts'
import { ORDER_LIST } from './support/pages.ts'
import { answerDialog, button, buttonWith, cards, tap } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

// A driver who reads only Japanese enters each sum where the words on the screen ask for it.

const ORDER = 'MV260841001'

async function addPhotos(app: App, ...labels: string[]) {
  for (const label of labels) {
    await app.choosePhotos(button(field(app, label), 'アルバム'))
    await expect(field(app, label).getByText('削除')).toBeVisible()
  }
}

async function openHandover(app: App, action: string) {
  await app.open(ORDER_LIST)
  await button(cards(app, ORDER), action).click()
  await button(app, '確認').click()
  await answerDialog(app, 'OK')
}

async function send(app: App) {
  await button(app, '送信').click()
  await expect(app.screen.getByText('送信しました')).toBeVisible()
}

test('the sums of a pick-up, a return, an accident and a settlement arrive as they were meant', async ({
  app,
  office,
}) => {
  test.slow()
  const filed = async (collection: string) => (await office.rows(collection)).at(-1)
  await app.signIn('driver')
  await app.seedStorage({ b_app_locale: 'ja' })

  await test.step('2200 yen of add-ons less 550, of which the customer owes 650', async () => {
    await openHandover(app, '貸渡する')
    await addPhotos(app, '免許証・本人確認書類', '車両の写真', 'ガラスの写真', '燃料計の写真')
    await answer(app, '車両の状態', '異常なし')
    await answer(app, 'ETCカードの要否', 'NO')
    await answer(app, '満タン', 'YES')
    await tick(app, 'チャイルドシート')
    await enterAmount(app, '割引額', '550')
    await expect(input(app, '請求額')).toHaveValue('1650')
    await tick(app, '现金 cash')
    await tick(app, '未払い')
    await enterAmount(app, '现金 cash', '1000')
    await addPhotos(app, '入金証明')
    await button(app, '契約を説明する').click()
    await app.page.getByRole('button', { name: '読み終えました' }).click()
    await buttonWith(app, 'タップして署名').click()
    await drawSignature(app.page)
    await answerDialog(app, 'OK')
    await send(app)
    expect(await filed('order-pick-up')).toMatchObject({
      discountMoney: 550,
      totalMoney: 1650,
      payDetails: [paid(1, 1000), paid(6, 650)],
    })
    await app.open(`/pages/form/get_car/detail?id=${(await filed('order-pick-up'))?.id}`)
    await expect(app.screen.getByText('未払い（後日いただく）：650JPY')).toBeVisible()
  })

  await test.step('the debt, fuel, tolls and a parking fee, in cash and by card', async () => {
    await openHandover(app, '返却受付')
    await answer(app, '車両の状態', '異常なし')
    await answer(app, 'ガラスの状態', '異常なし')
    await answer(app, '満タン', 'NO')
    await enterAmount(app, '燃料代', '2500')
    await addPhotos(app, '車両の写真', 'ガラスの写真', '燃料計の写真', '車のキーの確認')
    await tick(app, '立替分')
    await input(app, '立替分 項目を入力').fill('駐車場代')
    await enterAmount(app, '立替分 金額', '800')
    await tick(app, '未収金の回収')
    await enterAmount(app, 'ETC利用料金', '1320')
    await expect(input(app, '請求額')).toHaveValue('5270')
    await tick(app, '现金 cash')
    await tick(app, 'クレジットカード')
    await enterAmount(app, '现金 cash', '3000')
    await addPhotos(app, '入金証明')
    await send(app)
    expect(await filed('order-return')).toMatchObject({
      fuelCosts: 2500,
      etcMoney: 1320,
      returnDetails: [
        { projectType: 1, projectContent: '駐車場代', projectMoney: 800 },
        { projectType: 5, projectMoney: 650 },
      ],
      discountMoney: 0,
      totalMoney: 5270,
      payDetails: [paid(1, 3000), paid(3, 2270)],
    })
  })

  await test.step('an accident that is not paid for yet', async () => {
    await app.open('/pages/mine/index')
    await tap(app, '予約履歴')
    await app.screen.getByRole('link', { name: ORDER }).first().click()
    await button(app, '事故').click()
    await picker(app, '事故発生日').click()
    await answerDialog(app, 'OK')
    await answer(app, '事故の種類', '単独事故')
    await input(app, '事故発生場所').fill('成田市三里塚')
    await input(app, '事故の概要').fill('駐車場で接触')
    await answer(app, 'お客様の支払い状況', '未払い')
    await input(app, 'お客様への請求額').fill('20000')
    await tick(app, '未払い')
    await button(app, '送信').click()
    await app.expectToast('保険の種類を選択してください')
    await answer(app, '保険の種類', '自社NOC補償')
    await send(app)
    expect(await filed('order-accident')).toMatchObject({
      accidentPayType: 3,
      accidentMoney: '20000',
      payDetails: [paid(6, '20000')],
    })
  })

  await test.step('the cash collected, of which some is kept as change', async () => {
    await app.open('/pages/mine/purse')
    await tap(app, '預り現金')
    await choose(app, '精算相手', '佐藤 美咲')
    await expect(input(app, '金額')).toHaveValue('48600')
    await enterAmount(app, '金額', '40000')
    await send(app)
    expect(await filed('settlement')).toMatchObject({ type: 1, totalMoney: 40_000 })
  })
})
