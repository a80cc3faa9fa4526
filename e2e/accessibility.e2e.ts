import { findBarriers } from './support/accessibility.ts'
import { expect, test } from './support/index.ts'
import { addPhotos, tick } from './support/formSteps.ts'
import { confirmOrder } from './support/handoverSteps.ts'

const ORDER = 'MV260841001'

// Tall enough for a whole form: the contrast of what is scrolled out of sight is not judged.
test.use({ viewport: { width: 360, height: 6000 } })

test('the main road has no serious barrier', async ({ app, page }) => {
  test.slow()
  const check = async (screen: string) => expect.soft(await findBarriers(page), screen).toEqual([])

  /** `landmark` is a text that shows only once the page has its data. */
  async function visit(route: string, landmark: string) {
    await app.open(route)
    await app.screen.getByText(landmark).first().waitFor()
    await expect(app.loading).toBeHidden()
    await check(route)
  }

  await visit('/pages/login', '我已阅读并同意')

  await app.signIn('driver')
  await visit('/pages/order/index', ORDER)
  await visit('/pages/order/orderDetail?id=1', '群聊')

  await app.open(`/pages/form/get_car/save?order_id=${ORDER}`)
  await confirmOrder(app)
  await addPhotos(app, '车辆照片')
  await tick(app, 'チャイルドシート')
  await tick(app, '现金')
  await check('the live pick-up form')

  await app.signIn('admin')
  await visit('/pages/form/get_car/detail?id=8', '手续办理')
  await visit('/pages/mine/index', '审核中心')
  await visit('/pages/mine/setting/index', '缓存管理')
})

test('the check notices a nameless button and faint text', async ({ app, page }) => {
  await app.signIn('driver')
  await app.open('/pages/order/orderDetail?id=1')
  await app.screen.getByRole('heading', { name: '派车信息' }).evaluate((heading) => {
    heading.insertAdjacentHTML(
      'afterend',
      '<button></button><p style="color: #ccc; background: #fff">faint</p>',
    )
  })
  expect(await findBarriers(page)).toEqual([
    expect.stringMatching(/^button-name/),
    expect.stringMatching(/^color-contrast/),
  ])
})
