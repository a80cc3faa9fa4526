import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { preloadPage } from '@/platform/pages'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useStatusList } from './useStatusList'

vi.mock('@/platform/pages', async (original) => ({ ...(await original<object>()), preloadPage: vi.fn() }))

it('fetches the page of a car once, since a new release would ask its user to reload each time', async () => {
  fakeServer(() => ({ code: 0, data: { list: [{ id: 1 }], total: 1 } }))
  const { page } = await openTestPage('/pages/mine/car/status', useStatusList)
  page.setVisible(false)
  page.setVisible(true)
  await flushPromises()
  expect(preloadPage).toHaveBeenCalledTimes(1)
})
