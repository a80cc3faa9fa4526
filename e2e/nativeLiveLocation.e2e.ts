/*
 * Shares a live location from a chat with the phone's precise right denied, then with the coarse
 * one denied as well.
 */
import { expect, test } from './native/index.ts'
import { chats } from './support/chat.ts'
import { bubble, CHAT, tapTile } from './support/chatSteps.ts'

test('a rough position is permission enough for a share, which the back button ends', async ({
  app,
  phone,
}) => {
  await phone.signIn('admin')
  await app.open(`${CHAT}?chatId=${chats.adminAndManager}`)
  await expect(bubble(app)).toBeVisible()

  phone.system.locationRights.location = 'denied'
  await tapTile(app, '共享位置')
  await expect(app.screen.getByRole('status')).toHaveText('1人共享')
  await app.expectNoToast()
  await phone.system.pressBack()
  await expect(bubble(app)).toHaveText('实时位置共享已结束')

  // The precise right stays denied from above, so now no location right is left.
  phone.system.locationRights.coarseLocation = 'denied'
  await tapTile(app, '共享位置')
  await app.expectToast('获取定位权限失败')
})
