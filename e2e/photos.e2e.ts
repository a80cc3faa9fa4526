import type { FileRecord } from '../sandbox/files/routes.ts'
import type { StoredObject } from '../sandbox/files/store.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { inspectPicture } from './support/photos.ts'
import { button } from './support/screen.ts'
import { drawSignature } from './support/signature.ts'

const FORM = '/pages/form/parking/save?car_id=1&car_number=1'
const tiers = ['POST /store/*', 'PUT /store/*', 'POST /infra/file/upload']
/** Each photo is told from the others by its width. */
const widths = [800, 820, 840]

const fieldOf = (app: App) => app.screen.locator('[data-anchor=clearPhoto]')
const buttonOf = (app: App, name: string) => button(fieldOf(app), name)

async function chooseThreePhotos(app: App) {
  const photos = await Promise.all(widths.map((width) => app.jpeg({ width, height: 600 })))
  const [chooser] = await Promise.all([
    app.page.waitForEvent('filechooser'),
    buttonOf(app, '从相册选择').click(),
  ])
  await chooser.setFiles(photos)
}

/** One by one, so that the time allowed is that of a photo and not of all three. */
async function waitForTiles(app: App, buttonName: string) {
  for (const index of widths.keys()) await buttonOf(app, buttonName).nth(index).waitFor()
}

const shownWidths = (app: App) =>
  fieldOf(app)
    .getByRole('img')
    .evaluateAll((images: HTMLImageElement[]) => images.map((image) => image.naturalWidth))

test.beforeEach(({ app }) => app.signIn('driver'))

for (const [tiersDown, via] of ['policy', 'presigned', 'server'].entries()) {
  test(`three photos arrive stamped, in order and registered with ${tiersDown} tiers down`, async ({
    app,
    office,
    page,
  }) => {
    for (const tier of tiers.slice(0, tiersDown)) await app.fail(tier, { status: 503 })
    await app.open(FORM)
    await chooseThreePhotos(app)
    await waitForTiles(app, '删除')

    const stored = { via, type: 'image/jpeg', key: expect.stringMatching(/^images\/parking\//) }
    expect(await office.rows<StoredObject>('objects')).toMatchObject([stored, stored, stored])
    const registered = await office.rows<FileRecord>('files')
    const pictures = await Promise.all(registered.map(({ url }) => inspectPicture(page, url, 600)))
    expect(pictures).toMatchObject(widths.map((width) => ({ width, holdsWriting: true })))
    expect(pictures[0]?.height).toBe(774)
    for (const { headers } of app.calls('/store/*')) {
      expect([headers.authorization, headers['tenant-id']]).toEqual([undefined, undefined])
    }
  })
}

test('with every tier down the tiles show the failure, and retries recover them in their places', async ({
  app,
  office,
}) => {
  const repairs = await Promise.all(tiers.map((tier) => app.fail(tier, 'abort')))
  await app.open(FORM)
  await chooseThreePhotos(app)
  await waitForTiles(app, '重试')
  await expect(fieldOf(app).getByRole('status')).toHaveText('有 3 张图片上传失败')
  await app.expectToast('图片上传失败')
  await expect(fieldOf(app).getByRole('listitem')).toHaveText(widths.map(() => /上传失败\s*重试/))

  repairs.forEach((repair) => repair())
  await buttonOf(app, '重试').nth(1).click()
  await expect(buttonOf(app, '删除')).toHaveCount(1)
  await buttonOf(app, '重试失败项').click()
  await waitForTiles(app, '删除')
  expect(await office.rows('files')).toHaveLength(3)

  // The draft brings them back as the form holds them.
  await app.open(FORM)
  await expect.poll(() => shownWidths(app)).toEqual(widths)
})

test('a photo that failed among others comes back in its place when the form is opened anew', async ({
  app,
}) => {
  for (const tier of tiers) await app.fail(tier, 'abort', { times: 1 })
  await app.open(FORM)
  await chooseThreePhotos(app)
  await expect(buttonOf(app, '删除')).toHaveCount(2)
  await expect(buttonOf(app, '重试')).toHaveCount(1)
  for (let opening = 0; opening < 2; opening++) {
    await app.open(FORM)
    await waitForTiles(app, '删除')
    await expect.poll(() => shownWidths(app)).toEqual(widths)
  }
})

test('a picture once shown is shown after a restart with the store unreachable, and can be saved', async ({
  app,
  page,
}) => {
  const photo = fieldOf(app).getByRole('img', { name: '照片 1' })
  await app.open(FORM)
  await app.choosePhotos(buttonOf(app, '拍照上传'), { width: 1600, height: 1200 })
  await expect(buttonOf(app, '删除')).toBeVisible()

  // The draft brings the address back; this time the picture comes from the store.
  await app.open(FORM)
  await expect(photo).toHaveAttribute('src', /^blob:/)
  await expect.poll(() => app.stored('app_image_cache_v1')).toBeDefined()

  await app.fail('GET /store/*', 'abort')
  await app.open(FORM)
  await expect(photo).toHaveJSProperty('naturalWidth', 1080)
  await photo.click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: '保存图片' }).click(),
  ])
  expect(download.suggestedFilename()).toMatch(/\.jpg$/)
})

test('the signature page wants a signature, and keeps it out of the log', async ({ app, page }) => {
  const confirm = app.screen.getByRole('button', { name: '确认' })
  await app.open('/pages/common/sign')
  await drawSignature(page)
  await app.screen.getByRole('button', { name: '重置' }).click()
  await confirm.click()
  await app.expectToast('请先签名')

  await drawSignature(page)
  const [line] = await Promise.all([
    page.waitForEvent('console', (message) => message.text().startsWith('getSignImg')),
    confirm.click(),
  ])
  expect(line.text()).toBe('getSignImg sign-board')
})
