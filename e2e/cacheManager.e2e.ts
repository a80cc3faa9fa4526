/*
 * Checks the store of downloaded invoices and photos: it saves a second download, can be viewed
 * and cleared by category, and is emptied when another user signs in. The tests start signed in as
 * `driver` and fill the store by opening the same return form, since the cache page has nothing to
 * show before that.
 */
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { submitLogin } from './support/login.ts'
import { MINE } from './support/pages.ts'
import { button, confirm, scrollToEnd, tab } from './support/screen.ts'

const CACHE = '/pages/mine/cache/index'
const RETURN = '/pages/form/return_car/detail?id=1'

const rows = (app: App) => app.screen.getByRole('listitem')

async function openInvoice(app: App) {
  await app.open(RETURN)
  await expect(app.screen.getByText('已通过，已发送')).toBeVisible()
  await button(app, '操作').click()
  // The wait for the download begins before the click, or a quick download could be over before
  // anyone listens.
  await Promise.all([
    app.page.waitForEvent('download'),
    app.page.getByRole('button', { name: '下载电子发票' }).click(),
  ])
}

test.beforeEach(({ app }) => app.signIn('driver'))

test('an attachment opened twice downloads once, until it is cleared', async ({ app, page }) => {
  const downloads = () => app.calls('GET *.pdf')
  await openInvoice(app)
  await openInvoice(app)
  expect(downloads()).toHaveLength(1)

  await app.open(CACHE)
  await tab(app, '文件缓存').click()
  await expect(rows(app)).toHaveText([/PDF.*会话目录：formal-invoice-1/])
  await Promise.all([page.waitForEvent('download'), rows(app).getByRole('button', { name: 'PDF' }).click()])
  await button(app, '清空本类').click()
  await confirm(app, '确认清空当前文件缓存吗？')
  await app.expectToast('清理成功')
  await expect(app.screen.getByText('暂无文件缓存')).toBeVisible()
  // With nothing left to clear, a toast comes at once and no question is asked.
  await button(app, '清空本类').click()
  await app.expectToast('当前分类暂无缓存')

  await openInvoice(app)
  // One download before the clearing and one after it, so opening the file from the cache list did
  // not fetch it again.
  expect(downloads()).toHaveLength(2)
})

test('cached photos are previewed and deleted, and a selection stays in its category', async ({
  app,
  page,
}) => {
  await app.open(RETURN)
  await expect(app.screen.getByText('已通过，已发送')).toBeVisible()
  await scrollToEnd(app)
  // Photos are stored some time after they come into view, hence the polling. More than two are
  // needed, as the test deletes two and reads what is left.
  await expect
    .poll(async () => Object.keys((await app.stored('app_image_cache_v1')) ?? {}).length)
    .toBeGreaterThan(2)
  await app.open(CACHE)
  await rows(app).first().getByRole('button').first().click()
  await expect(page.getByRole('button', { name: '保存图片' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', { name: '保存图片' })).toBeHidden()
  const count = await rows(app).count()

  await button(app, '全选').click()
  await expect(app.screen.getByText(`已选 ${count} 项`)).toBeVisible()
  // Leaving the category and coming back drops the selection, so the deletion that follows finds
  // nothing selected.
  await tab(app, '视频缓存').click()
  await tab(app, '图片缓存').click()
  await button(app, '删除所选').click()
  await app.expectToast('请先选择要删除的缓存')

  await rows(app).first().getByRole('checkbox').click()
  await button(app, '删除所选').click()
  await confirm(app, '确认删除已选中的 1 项缓存吗？')
  await app.expectToast('批量删除成功')
  await expect(rows(app)).toHaveCount(count - 1)

  // The event is sent straight to the button, as an ordinary click would insist that the swiped-in
  // part is visible.
  await rows(app)
    .first()
    .locator('.van-swipe-cell')
    .getByRole('button', { name: '删除' })
    .dispatchEvent('click')
  await confirm(app, /确认删除“.+”吗？/)
  // One photo went by selection and one by swipe: of 5, say, 3 are left.
  await expect(tab(app, '图片缓存')).toContainText(`${count - 2} 项`)
})

test("the next user finds none of the last one's photos, even when their own rights fail to load", async ({
  app,
  office,
}) => {
  const cached = async () => Object.keys((await app.stored('app_image_cache_v1')) ?? {}).length
  await app.open(RETURN)
  await expect(app.screen.getByText('已通过，已发送')).toBeVisible()
  await scrollToEnd(app)
  await expect.poll(cached).toBeGreaterThan(2)

  // Blanks the token directly, so the app's own way of signing out gets no chance to empty the
  // store.
  await app.seedStorage({ 'App-Token': '' })
  await app.fail('GET /system/auth/get-permission-info', 'abort')
  await app.open()
  await submitLogin(app, office.credentials('clerk'))
  await app.expectRoute(MINE)
  await expect.poll(cached).toBe(0)
})
