import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { cache } from '@/utils/cache'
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

test('an order that was only looked at leaves no draft: the car is handed over at another place', async () => {
  const order = { orderId: 'A1', carId: 2, startTime: '2026-03-01 10:00:00', endTime: '2026-03-03 10:00:00' }
  fakeServer(({ line }) => ({ code: 0, data: line.includes('/car/order/by/') ? order : null }))
  const open = () => openTestPage('/pages/form/get_car/save?order_id=A1', useNewPickUp)
  const { exposed, wrapper } = await open()
  await vi.waitFor(() => expect(exposed.form.returnTime).toBe(order.endTime))
  const draftAfter = async (fields: object) => {
    Object.assign(exposed.form, fields)
    await nextTick()
    window.dispatchEvent(new Event('pagehide'))
    return cache.get('get_car-A1')
  }
  expect(await draftAfter({ pickUpLocation: 'Office', latitude: 35, longitude: 139 })).toBeNull()
  expect(await draftAfter({ remark: 'Late' })).toMatchObject({ remark: 'Late', pickUpLocation: 'Office' })
  await draftAfter({ remark: '' })
  wrapper.unmount()
  expect((await open()).exposed.form.pickUpLocation).toBeNull()
})
