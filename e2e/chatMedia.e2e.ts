import type { Message } from '../sandbox/im/records.ts'
import type { App } from './support/app.ts'
import { chats } from './support/chat.ts'
import {
  mediaBubble,
  openChooser,
  openDocument,
  pressToTalk,
  recordEnough,
  sampleVideo,
  watchMicrophone,
  watchVideo,
} from './support/chatMedia.ts'
import { CHAT, chooseFromMenu, messageList, messageRows, openChat } from './support/chatSteps.ts'
import { expect, test } from './support/index.ts'
import type { TestOffice } from './support/office.ts'
import { button, buttonWith } from './support/screen.ts'

const TALK = chats.adminAndManager
const SEEDED = chats.managerAndDriver
const UPLOAD = 'POST /store/*'

const pdf = (name: string) => ({
  name,
  mimeType: 'application/pdf',
  buffer: Buffer.from('%PDF-1.4 estimate'),
})

const newest = async (office: TestOffice, count: number) =>
  (await office.rows<Message>('messages')).sort((a, b) => a.id - b.id).slice(-count)

const voices = (app: App) => buttonWith(messageList(app), '语音')

async function leave(app: App) {
  await button(app, '返回').click()
  await expect(app.page.locator(`[data-page="${CHAT}"]`)).toHaveCount(0)
}

async function viewPicture(app: App) {
  await mediaBubble(app, /^图片$/).click()
  const viewer = app.page.locator('[data-image-viewer]')
  await expect
    .poll(() => viewer.locator('img').evaluate((img: HTMLImageElement) => img.naturalWidth))
    .not.toBe(0)
  await button(viewer, '关闭').click()
}

test('a picture, a video and a document arrive and open', async ({ app, secondApp, office }) => {
  await Promise.all([openChat(app, 'admin', TALK), openChat(secondApp, 'manager', TALK)])
  const photo = await app.jpeg()
  await (await openChooser(app, '相册')).setFiles([photo, sampleVideo])
  await app.expectToast('已发送2个文件')
  await (await openChooser(app, '文件')).setFiles(pdf('見積 #2.PDF'))
  await app.expectToast('发送成功')
  await expect(mediaBubble(secondApp, '見積 #2.PDF')).toBeVisible()

  const [picture, video, file] = await newest(office, 3)
  expect([picture?.content, video?.content]).toEqual([
    expect.stringContaining('/images/im/'),
    expect.stringContaining('/videos/im/'),
  ])
  const poster = expect.stringMatching(/^http.*\/images\/im\//)
  expect(JSON.parse(video?.extraData ?? '')).toEqual({
    ...{ duration: expect.closeTo(3, 0), size: sampleVideo.buffer.length, width: 320, height: 240 },
    ...{ fileName: 'walkaround.webm', contentType: 'video/webm', thumbUrl: poster, posterUrl: poster },
  })
  expect(JSON.parse(file?.content ?? '')).toMatchObject({
    fileName: '見積 #2.PDF',
    fileSize: 17,
    fileType: 'pdf',
  })

  await viewPicture(secondApp)
  // Few web views can draw this kind of picture, so the store is asked for a JPEG.
  await office.chat.send('admin', TALK, `${office.origin}/chat-samples/IMG_1.HEIC`, { type: 'image' })
  expect((await secondApp.lastCall('GET /chat-samples/IMG_1.HEIC')).query).toEqual({
    'imageMogr2/format/jpg': '',
  })
  await expect(mediaBubble(secondApp, '视频 0:03').locator('img')).toHaveJSProperty('naturalWidth', 320)
  await watchVideo(secondApp)
  expect(await openDocument(secondApp, '見積')).toEqual({
    name: '見積 #2.PDF',
    content: '%PDF-1.4 estimate',
  })
})

test('the seeded media play, open and are saved, each from one download', async ({ app }) => {
  await openChat(app, 'manager', SEEDED)
  await viewPicture(app)
  for (let round = 0; round < 2; round++) {
    await watchVideo(app)
    expect((await openDocument(app, '冬季点検リスト')).content).toMatch(/^%PDF/)
    await voices(app).click()
    await expect(voices(app)).toHaveAttribute('aria-pressed', 'true')
    await voices(app).click()
    await expect(voices(app)).toHaveAttribute('aria-pressed', 'false')
  }
  for (const [name, toast] of [
    [/^图片$/, '已保存到相册'],
    ['视频', '已保存到相册'],
    ['冬季点検リスト', '已保存到手机'],
  ] as const) {
    await Promise.all([
      app.page.waitForEvent('download'),
      chooseFromMenu(app, mediaBubble(app, name), '保存'),
    ])
    await app.expectToast(toast)
  }
  expect(app.calls('/chat-samples/*')).toHaveLength(3)

  await mediaBubble(app, '视频').click()
  await expect(app.page.locator('video')).toBeVisible()
  await app.page.goBack()
  await expect(app.page.locator('video')).toHaveCount(0)
  await app.expectRoute(CHAT)
  await app.expectNoToast()
})

test('a recording is sent or cancelled by where the finger lifts, and plays on into the next voice', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['admin', 'manager'])
  const microphone = await watchMicrophone(app)
  await Promise.all([openChat(app, 'admin', chatId), openChat(secondApp, 'manager', chatId)])
  await button(app, '切换到语音').click()

  for (const [earlier, isCancelled] of [true, false].entries()) {
    const finger = await pressToTalk(app)
    await expect(button(app, '松开发送')).toBeVisible()
    await finger.raise(200)
    await expect(button(app, '松开取消')).toBeVisible()
    if (!isCancelled) await finger.raise(10)
    await recordEnough(microphone, earlier + 1)
    await finger.lift()
  }
  await expect(voices(secondApp)).toHaveCount(1)
  await app.expectNoToast()
  expect(microphone).toMatchObject({ opened: 2, closed: 2 })
  const [voice] = await newest(office, 1)
  expect(voice?.content).toMatch(/\/voice\/im\/.*\.m4a$/)

  await office.chat.send('admin', chatId, `${office.origin}/chat-samples/voice.wav`, { type: 'voice' })
  const dots = messageList(secondApp).locator('[data-unplayed]')
  await expect(dots).toHaveCount(2)
  await voices(secondApp).first().click()
  await expect(voices(secondApp).last()).toHaveAttribute('aria-pressed', 'true')
  await expect(dots).toHaveCount(0)
  await secondApp.expectNoToast()
  expect(await secondApp.stored('playedVoiceIds')).toEqual((await newest(office, 2)).map(({ id }) => id))
})

test('a recording whose upload fails stays in the chat, can be heard and is sent by its retry', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['admin', 'manager'])
  const microphone = await watchMicrophone(app)
  await Promise.all([openChat(app, 'admin', chatId), openChat(secondApp, 'manager', chatId)])
  await button(app, '切换到语音').click()
  const restore = await app.fail('P* *', 'abort')
  const finger = await pressToTalk(app)
  await recordEnough(microphone)
  await finger.lift()
  await app.expectToast('语音发送失败')

  await voices(app).click()
  await expect(voices(app)).toHaveAttribute('aria-pressed', 'true')
  await expect(voices(app)).toHaveAttribute('aria-pressed', 'false')
  await app.expectNoToast()
  const retry = button(app, '发送失败，点击重试')
  await retry.click()
  await app.expectToast('语音发送失败')
  restore()
  await retry.click()
  await expect(voices(secondApp)).toHaveCount(1)
  await expect(messageRows(app).last()).toContainText(/已发送|已读/)
  await expect(voices(app)).toHaveCount(1)
})

test('a picture and a video whose upload fails stay in the chat, and their retries send them', async ({
  app,
  secondApp,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['admin', 'manager'])
  await Promise.all([openChat(app, 'admin', chatId), openChat(secondApp, 'manager', chatId)])
  const restore = await app.fail('P* *', 'abort')
  await (await openChooser(app, '相册')).setFiles([await app.jpeg(), sampleVideo])
  await app.expectToast('发送失败')
  await viewPicture(app)
  await watchVideo(app)

  const retries = button(app, '发送失败，点击重试')
  await retries.first().click()
  await app.expectToast('图片上传失败')
  await app.open(`${CHAT}?chatId=${chatId}`)
  await expect(retries).toHaveCount(2)
  await viewPicture(app)
  restore()
  await retries.last().click()
  await expect(mediaBubble(secondApp, '视频 0:03')).toBeVisible()
  // A phone takes its time to read a file.
  await app.page.evaluate(() => {
    const read = Blob.prototype.arrayBuffer
    Blob.prototype.arrayBuffer = async function () {
      await new Promise((resolve) => setTimeout(resolve, 300))
      return read.call(this)
    }
  })
  const uploads = app.calls('POST /store/*').length
  await retries.dblclick()
  await viewPicture(secondApp)
  expect(app.calls('POST /store/*')).toHaveLength(uploads + 1)
  await expect(messageRows(app, /已发送|已读/)).toHaveCount(2)
  expect(await newest(office, 2)).toMatchObject([
    {
      type: 'video',
      content: expect.stringMatching(/^http/),
      extraData: expect.stringContaining('-poster.jpg'),
    },
    { type: 'image', content: expect.stringMatching(/^http/) },
  ])
  await app.open(`${CHAT}?chatId=${chatId}`)
  await expect(messageRows(app, /已发送|已读/)).toHaveCount(2)
  await expect(retries).toHaveCount(0)
})

test('a voice or a video that is recalled stops playing', async ({ app, office, page }) => {
  // Looped, a voice ends only when it is stopped.
  await page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      Object.assign(window, { player: Object.assign(this, { loop: true }) })
      return play.call(this)
    }
  })
  const isSounding = () => page.evaluate(() => Reflect.get(window, 'player')?.paused === false)
  const send = (type: string, file: string) =>
    office.chat.send('manager', TALK, `${office.origin}/chat-samples/${file}`, { type })
  const [voice, video] = [await send('voice', 'voice.wav'), await send('video', 'video.webm')]
  await openChat(app, 'admin', TALK)

  await voices(app).last().click()
  await expect.poll(isSounding).toBe(true)
  await office.call('manager', `POST /im/messages/${voice.messageId}/recall`)
  await expect.poll(isSounding).toBe(false)

  await mediaBubble(app, '视频').click()
  await expect(page.locator('video')).toBeVisible()
  await office.call('manager', `POST /im/messages/${video.messageId}/recall`)
  await expect(page.locator('video')).toHaveCount(0)
  await app.expectNoToast()
})

test('a microphone that opens after the page has gone is switched off', async ({ app }) => {
  const microphone = await watchMicrophone(app, { isHeld: true })
  await openChat(app, 'admin', TALK)
  await button(app, '切换到语音').click()
  await button(app, '按住说话').press('Space')
  await expect.poll(() => microphone.opened).toBe(1)
  await leave(app)
  microphone.grant()
  await expect.poll(() => microphone.closed).toBe(1)
  await app.expectNoToast()
})

test("a sender's addresses and names reach no file of the phone", async ({ app, office }) => {
  await openChat(app, 'manager', SEEDED)
  await watchVideo(app)
  const seededVideo = (await office.rows<Message>('messages')).find(({ content }) =>
    content.endsWith('.webm'),
  )
  const local = `_doc/im_files/${SEEDED}/${seededVideo?.id}.webm`
  const send = (type: string, content: string, extra = {}) =>
    office.chat.send('driver', SEEDED, content, { type, extraData: JSON.stringify(extra) })
  const sendFile = (url: string, fileName: string) => send('file', JSON.stringify({ url, fileName }))

  await send('video', local, { duration: 9, posterUrl: 'data:image/svg+xml,<svg/>' })
  await send('voice', local, { duration: 9 })
  await sendFile(`file:///${local}`, 'local.pdf')
  await sendFile(`${office.origin}/chat-samples/gone.pdf`, 'gone.pdf')
  await sendFile(`${office.origin}/chat-samples/checklist.pdf`, 'up./../../../saved/x.p%2Fdf')

  for (const [name, toast] of [
    ['视频 0:09', '视频地址为空'],
    ['语音 9', '播放失败'],
    ['local.pdf', '文件地址无效'],
    ['gone.pdf', '文件已过期'],
  ] as const) {
    await mediaBubble(app, name).click()
    await app.expectToast(toast)
  }
  await expect(mediaBubble(app, '视频 0:09').locator('img')).toHaveCount(0)
  // The browser itself makes one plain name of it.
  expect((await openDocument(app, 'saved/x')).name).toBe('up._.._.._.._saved_x.p%2Fdf')
})

test('a batch counts its failures, and a picture is no document', async ({ app, office }) => {
  await openChat(app, 'admin', TALK)
  const photos = [{ ...(await app.jpeg()), name: 'refused.jpg' }, await app.jpeg(), await app.jpeg()]
  await (await openChooser(app, '文件')).setFiles(photos.slice(0, 1))
  await app.expectToast('请选择文档文件，图片和视频请使用对应入口发送')

  // All three ways into the store are closed to the first picture.
  await app.fail('POST /infra/file/upload', 'abort')
  await app.page.route('**/infra/file/*', (route) => {
    const request = route.request()
    return `${request.url()} ${request.postData()}`.includes('refused') ? route.abort() : route.fallback()
  })
  await (await openChooser(app, '相册')).setFiles(photos)
  await app.expectToast('成功2个，失败1个')

  await (await openChooser(app, '拍摄')).setFiles({ ...sampleVideo, buffer: Buffer.from('no video') })
  await app.expectToast('发送成功')
  await expect.poll(async () => (await newest(office, 1))[0]?.extraData).toContain('"posterUrl":""')
})

test('an empty file and one that is no picture are refused, and those chosen with them are sent', async ({
  app,
  office,
}) => {
  const [chatId = 0] = await office.chat.seedGroups(['admin', 'manager'])
  await openChat(app, 'admin', chatId)
  const photo = await app.jpeg()
  const empty = Buffer.alloc(0)
  const broken = [
    { ...photo, buffer: empty },
    { ...photo, buffer: Buffer.from('no picture') },
    { ...sampleVideo, buffer: empty },
  ]
  await (await openChooser(app, '相册')).setFiles([...broken, photo])
  for (let told = 0; told < broken.length; told++) await app.expectToast('文件为空或已损坏')
  await app.expectToast('成功1个，失败3个')
  await (await openChooser(app, '文件')).setFiles({ ...pdf('a.pdf'), buffer: empty })
  await app.expectToast('文件为空或已损坏')
  await expect(messageRows(app, /已发送|已读|发送失败/)).toHaveCount(1)
  expect(await office.rows('files')).toHaveLength(1)
})

test('a picture and a document that still wait on the phone are not announced as sent', async ({
  app,
  office,
}) => {
  await openChat(app, 'admin', TALK)
  await office.chat.cutOff('admin')
  await office.chat.expectSockets('admin', 0)
  const photo = await app.jpeg()
  for (const [tile, file] of [
    ['相册', photo],
    ['文件', pdf('見積.pdf')],
  ] as const) {
    await (await openChooser(app, tile)).setFiles(file)
    await app.expectToast('网络连接中，消息将自动发送')
    await app.settle()
    await app.expectNoToast()
  }
  await office.chat.restore()
  await expect(messageRows(app).last()).toContainText('已发送')
})

test('a video waits for the socket, and a batch outlives its page without masking the next', async ({
  app,
  office,
}) => {
  await openChat(app, 'admin', TALK)
  const files = [await app.jpeg(), sampleVideo]
  const first = await app.hold(UPLOAD, { times: 1 })
  await (await openChooser(app, '相册')).setFiles(files)
  await first.arrived
  await button(app, '返回').dispatchEvent('click')
  await expect(app.page.locator(`[data-page="${CHAT}"]`)).toHaveCount(0)

  const second = await app.hold(UPLOAD)
  first.release()
  await second.arrived
  await expect(app.loading).toBeHidden()
  await office.chat.cutOff('admin')
  await office.chat.expectSockets('admin', 0)
  second.release()
  await office.chat.restore()
  await app.expectToast('已发送2个文件')
  await expect.poll(async () => (await newest(office, 1))[0]?.content).toContain('/videos/im/')
})
