import type { AccountName } from '../../sandbox/core/staff.ts'
import type { App } from '../support/app.ts'
import { expect, test as base } from '../support/index.ts'
import { submitLogin } from '../support/login.ts'
import type { TestOffice } from '../support/office.ts'
import { BLANK_PAGE } from '../support/stage.ts'
import { Bridge } from './bridge.ts'
import { fakeAlbum } from './plugins/album.ts'
import { fakeCamera } from './plugins/camera.ts'
import { fakeFilesystem } from './plugins/files.ts'
import { fakeLiveUpdate } from './plugins/liveUpdate.ts'
import { fakeFileTransfer, fakeHttp, fakeNetwork } from './plugins/network.ts'
import { fakeBadge, fakePush } from './plugins/push.ts'
import { fakeKeychain, fakePreferences } from './plugins/storage.ts'
import { fakeSystem } from './plugins/system.ts'

export { expect }

/** A plug-in's fake registers its methods with the bridge, and gives what a journey steers and reads it by. */
async function createPhone(app: App, office: TestOffice) {
  const bridge = new Bridge(app.page)
  const disk = await fakeFilesystem(bridge)
  fakeHttp(bridge)
  fakeFileTransfer(bridge, disk)
  return {
    bridge,
    disk,
    preferences: fakePreferences(bridge),
    keychain: fakeKeychain(bridge),
    system: fakeSystem(bridge),
    network: fakeNetwork(bridge),
    camera: fakeCamera(bridge, disk),
    album: fakeAlbum(bridge, disk),
    push: fakePush(bridge),
    badge: fakeBadge(bridge),
    bundle: fakeLiveUpdate(bridge),

    closeApp: () => app.page.goto(BLANK_PAGE),

    /** On the login page: `app.signIn` writes into a browser's storage, which a phone does not read. */
    async signIn(account: AccountName) {
      await app.open()
      await submitLogin(app, office.credentials(account))
      await expect(app.screen).not.toHaveAttribute('data-page', '/pages/login')
    },
  }
}

/** The app inside an Android phone: the production build runs its `native.ts` sides. */
export const test = base.extend<{ phone: Awaited<ReturnType<typeof createPhone>> }>({
  phone: async ({ app, office }, use) => {
    const phone = await createPhone(app, office)
    await phone.bridge.start()
    await use(phone)
    expect(phone.bridge.errors, 'errors in the fake plug-ins').toEqual([])
  },
})
