import { orderNumber } from '../sandbox/orders/seed.ts'
import { findBarriers } from './support/accessibility.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, messageRows, openChat, tapTile } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import { addressOpenedBy, button, buttonWith, dialog, tap } from './support/screen.ts'

const DIRECT = chats.adminAndManager
const ENTRIES = 'GET /app/quickReply/list'

const openBoth = (app: App, secondApp: App) =>
  Promise.all([openChat(app, 'manager', DIRECT), openChat(secondApp, 'admin', DIRECT)])

test('a picked place arrives once and opens in the map app; a cancelled pick sends nothing', async ({
  app,
  secondApp,
  office,
}) => {
  await openBoth(app, secondApp)
  const before = await messageRows(secondApp).count()
  await tapTile(app, '位置')
  await expect(buttonWith(app, 'Current Location')).toBeVisible()
  await button(app, '取消').click()
  await button(app, '位置').click()
  await app.screen.getByRole('searchbox').fill('tokyo tower')
  await tap(app, '東京タワー')
  await button(app, '确定').click()

  const place = bubble(secondApp, '東京都港区芝公園4-2-8')
  expect(await addressOpenedBy(secondApp, buttonWith(place, '查看位置'))).toContain('35.6586,139.7454&z=15')
  await expect(messageRows(app).last()).toContainText('東京タワー')
  await expect(messageRows(secondApp)).toHaveCount(before + 1)

  await office.chat.send('admin', DIRECT, '{"title":"海上","latitude":0,"longitude":140}', {
    type: 'location',
  })
  await tap(bubble(app, '海上'), '查看位置')
  await app.expectToast('位置信息不完整')
})

test('an order is found by its number, and its card opens it', async ({ app, secondApp }) => {
  await openBoth(app, secondApp)
  await tapTile(app, '订单')
  const sheet = dialog(app, '发送订单')
  async function search(number: string) {
    await sheet.getByRole('textbox').fill(number)
    await button(sheet, '搜索').click()
  }
  await search(' ')
  await app.expectToast('请输入订单号')
  await search('nothing')
  await expect(sheet).toContainText('未找到该订单')

  await app.fail('GET /app/order/list', { status: 500 }, { times: 1 })
  await search(orderNumber(3))
  await app.expectToast(/./)
  await expect(button(sheet, '搜索')).toBeEnabled()
  await expect(sheet).not.toContainText('未找到该订单')

  const slow = await app.hold('GET /app/order/list', { times: 1 })
  await search(orderNumber(3))
  await expect(buttonWith(sheet, '搜索中')).toBeDisabled()
  await button(sheet, '取消').click()
  await tapTile(app, '订单')
  await Promise.all([app.page.waitForResponse(/order\/list/), slow.arrived.then(slow.release)])
  await expect(sheet.getByRole('textbox')).toHaveValue('')
  await expect(button(sheet, '发送')).toBeDisabled()

  await search(orderNumber(4))
  await expect(sheet.getByRole('article')).toContainText(orderNumber(4))
  await sheet.getByRole('textbox').fill(orderNumber(1))
  await expect(button(sheet, '发送')).toBeDisabled()
  await search(` ${orderNumber(1)} `)
  await expect(sheet.getByRole('article')).toContainText('待取车')
  expect(await findBarriers(app.page, '[role=dialog]')).toEqual([])
  await button(sheet, '发送').click()
  await expect(bubble(secondApp)).toContainText('待取车')
  await tap(bubble(secondApp), '查看订单')
  await secondApp.expectRoute('/pages/order/orderDetail')
  await expect(secondApp.screen).toContainText(orderNumber(1))
})

test('a quick reply goes out in the chosen language: its text, then its pictures', async ({
  app,
  secondApp,
  office,
}) => {
  await openBoth(app, secondApp)
  await tapTile(app, '知识库')
  await tap(dialog(app, '知识库'), '満タン返却のお願い')
  const languages = dialog(app, '选择发送语言')
  await tap(languages, 'English')
  await app.expectToast('该语言的回复内容未配置')
  await button(languages, '取消').click()
  await expect(languages).toBeHidden()
  expect(await findBarriers(app.page, '[role=dialog]')).toEqual([])
  await tap(dialog(app, '知识库'), '待ち合わせ場所')
  await tap(languages, '日语')

  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await expect(bubble(secondApp, '北3出口でお待ちください')).toBeVisible()
  const lastSent = async () =>
    (await office.rows<{ type: string }>('messages')).slice(-3).map(({ type }) => type)
  await expect.poll(lastSent).toEqual(['text', 'image', 'image'])
  await bubble(secondApp).getByRole('button').click()
  await expect(dialog(secondApp).locator('img').first()).toBeVisible()
})

test('the knowledge base lists what was asked for last, and keeps its rows when a load fails', async ({
  app,
}) => {
  await openChat(app, 'manager', DIRECT)
  await tapTile(app, '知识库')
  const sheet = dialog(app, '知识库')
  const entries = sheet.locator('.vy-cell')
  await expect(entries).toHaveCount(5)

  const slow = await app.hold(ENTRIES, { times: 1 })
  await button(sheet, '貸渡のご案内').click()
  await slow.arrived
  await button(sheet, '全部').click()
  // In one go: between real keys, a busy machine can pause for longer than the search waits.
  await sheet.getByRole('searchbox').evaluate((box: HTMLInputElement) => {
    for (const letter of 'ETC') {
      box.value += letter
      box.dispatchEvent(new InputEvent('input', { bubbles: true }))
    }
  })
  await expect(entries).toHaveText([/ETC料金の精算/])
  await Promise.all([app.page.waitForResponse(/categoryId=1/), slow.release()])
  expect(app.calls(ENTRIES).map(({ query }) => query)).toEqual([
    {},
    { categoryId: '1' },
    {},
    { title: 'ETC' },
  ])

  await app.fail(ENTRIES, { body: { code: 400, msg: '稍后再试' } })
  await button(sheet, '事故・故障').click()
  await app.expectToast('稍后再试')
  await expect(entries).toHaveText([/ETC料金の精算/])
  await expect(sheet.getByRole('status')).toHaveCount(0)
})

test('the order detail leads into that order’s conversation', async ({ app, office }) => {
  await office.chat.send('driver', chats.order3, '这是三号订单的群')
  await app.openAs('driver', '/pages/order/orderDetail?id=3')
  await tap(app, '群聊')
  await app.expectRoute(CHAT)
  await expect(bubble(app)).toHaveText('这是三号订单的群')
})
