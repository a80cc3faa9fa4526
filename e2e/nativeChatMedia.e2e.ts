/*
 * Sends videos from the phone's album into a chat, then saves one of them back to the album. The
 * cache must be empty in between, and the saved file must hold the bytes of the chosen one.
 */
import { expect, test } from './native/index.ts'
import { folders } from './native/plugins/files.ts'
import { chats } from './support/chat.ts'
import { mediaBubble, sampleVideo } from './support/chatMedia.ts'
import { CHAT, chooseFromMenu } from './support/chatSteps.ts'
import { button } from './support/screen.ts'

const ALBUM = '/storage/emulated/0/DCIM'

test('a video of the album is refused beyond a minute, and one that was sent can be saved again', async ({
  app,
  phone,
}) => {
  const thumbnail = (await app.jpeg()).buffer.toString('base64')
  const video = (name: string, duration: number) => ({
    uri: phone.disk.write(`${ALBUM}/${name}`, sampleVideo.buffer),
    thumbnail,
    metadata: { duration, resolution: '320x240' },
  })
  await phone.signIn('admin')
  await app.open(`${CHAT}?chatId=${chats.adminAndManager}`)

  // 60 seconds is still allowed and 75 is not, so one choice shows both sides of the limit.
  phone.camera.willGive(video('minute.MOV', 60), video('long.mp4', 75))
  await button(app, '更多').click()
  await button(app, '相册').click()
  await app.expectToast('视频时长不能超过60秒')
  await app.expectToast('成功1个，失败1个')
  await expect.poll(() => phone.disk.list(folders.CACHE)).toEqual([])

  await chooseFromMenu(app, mediaBubble(app, '视频 1:00'), '保存')
  await app.expectToast('已保存到相册')
  // The chosen name ended in `.MOV`; the pattern asks for the ending in small letters.
  expect(phone.album.saved()).toEqual([expect.stringMatching(/\/Mivoland\/.*\.mov$/)])
  expect(phone.disk.read(phone.album.saved()[0] ?? '').equals(sampleVideo.buffer)).toBe(true)
})
