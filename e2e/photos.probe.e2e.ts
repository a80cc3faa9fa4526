import type { FileRecord } from '../sandbox/files/routes.ts'
import type { StoredObject } from '../sandbox/files/store.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { inspectPicture } from './support/photos.ts'

async function run(app: App, service: string) {
  const outcome = app.page.locator('output')
  await app.choosePhotos(app.page.getByRole('button', { name: service }), { width: 1400, height: 700 })
  await expect(outcome).not.toBeEmpty()
  return outcome.innerText()
}

test.beforeEach(async ({ app }) => {
  await app.openAs('driver', '/photos')
})

test('the fixed bands write under the picture, and the tiled stamp keeps its size', async ({ app, page }) => {
  const ratio = await page.evaluate(() => devicePixelRatio)
  for (const [service, height] of [
    ['fixedBand', 700 + 250 * ratio],
    ['highBand', 700 + 600],
  ] as const) {
    const picture = await inspectPicture(page, await run(app, service), 700)
    expect(picture).toEqual({ width: 1400, height, holdsWriting: true })
  }
  const tiled = await run(app, 'tiled')
  expect(tiled.slice(0, 22)).toBe('data:image/png;base64,')
  expect(await inspectPicture(page, tiled)).toMatchObject({ width: 1400, height: 700 })
})

test('a direct upload is put and registered, or goes through the server', async ({ app, office }) => {
  const url = await run(app, 'directUpload')
  await app.fail('PUT /store/*', { status: 503 })
  const fallbackUrl = await run(app, 'directUpload')

  const file = {
    name: '見積 1.jpg',
    type: 'image/jpeg',
    path: expect.stringMatching(/^images\/direct\/[^/]+$/),
  }
  expect(await office.rows<FileRecord>('files')).toMatchObject([
    { ...file, url },
    { ...file, url: fallbackUrl },
  ])
  expect((await office.rows<StoredObject>('objects')).map(({ via }) => via)).toEqual(['presigned', 'server'])
})

test('a key names the folder and the file, and a list fails as a whole', async ({ app }) => {
  expect(await run(app, 'keyedUpload')).toMatch(/\/images\/keyed\/\w+-a\.jpg$/)
  expect(await run(app, 'uploadAll')).toMatch(/\/images\/up\/\S+\.jpg \S+\/images\/up\/\S+\.jpg$/)

  await app.fail('POST /infra/file/upload', { body: { code: 400, msg: '文件过大' } }, { times: 1 })
  expect(await run(app, 'uploadAll')).toBe('failed: 文件过大')
  await expect(app.loading).toBeHidden()
})
