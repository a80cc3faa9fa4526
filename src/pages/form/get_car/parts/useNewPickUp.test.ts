import { expect, test, vi } from 'vitest'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { tab } from '@/utils/tab'
import { useNewPickUp } from './useNewPickUp'

test('an order that has its record already leads there once no other page lies on top', async () => {
  const redirect = vi.spyOn(tab, 'redirectTo').mockResolvedValue('done')
  const lookup = heldReply()
  fakeServer(({ line }) => (line.includes('/by/') ? lookup.reply : { code: 0, data: [] }))
  const { exposed, page } = await openTestPage('/pages/form/get_car/save?order_id=A1', useNewPickUp)

  page.setVisible(false)
  lookup.release({ code: 0, data: { id: 7, status: 3 } })
  await vi.waitFor(() => expect(exposed.orderState.value).toBe('empty'))
  await new Promise((resolve) => setTimeout(resolve))
  expect(redirect).not.toHaveBeenCalled()
  page.setVisible(true)
  expect(redirect.mock.calls).toEqual([['/pages/form/get_car/update?get_car_id=7&order_id=A1']])
})
