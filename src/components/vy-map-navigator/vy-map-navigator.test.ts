import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import * as device from '@/platform/location'
import { heldReply } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import VyMapNavigator from './vy-map-navigator.vue'

vi.mock('@/utils/geocode', () => ({ resolvePlace: async (point: object) => ({ ...point, address: 'Here' }) }))

async function open(props: { address: string; latitude?: number; longitude?: number }) {
  const locate = vi.spyOn(device, 'getBestLocation').mockRejectedValue(new Error('denied'))
  const openMap = vi.spyOn(device, 'openLocation').mockResolvedValue()
  const onGetMap = vi.fn()
  const { wrapper } = await openTestPage(
    '/pages/form/parking/save',
    () => {},
    () => h(VyMapNavigator, { ...props, 'onGet-map': onGetMap }),
  )
  async function tap(text: string) {
    await wrapper
      .findAll('button')
      .find((button) => button.text() === text)
      ?.trigger('click')
    await flushPromises()
  }
  return { wrapper, tap, locate, openMap, onGetMap }
}

test('does not open the map at 0, 0 for an address without coordinates', async () => {
  const { tap, openMap } = await open({ address: 'Narita' })
  await tap('地图中查看')
  expect([toastText(), openMap.mock.calls]).toEqual(['位置信息不完整', []])
})

test('keeps a stored place until it is cleared, also when a new fix fails', async () => {
  const place = { address: 'Narita', latitude: 35.77, longitude: 140.39 }
  const { wrapper, tap, locate, openMap, onGetMap } = await open(place)
  expect(locate).not.toHaveBeenCalled()
  await tap('地图中查看')
  expect(openMap).toHaveBeenCalledWith({ ...place, name: 'Narita', scale: 18 })
  await tap('重新定位')
  expect([toastText(), wrapper.text()]).toEqual([
    '获取定位失败，请检查定位权限',
    expect.stringContaining('Narita'),
  ])
  expect(onGetMap).not.toHaveBeenCalled()

  const cleared = await open(place)
  await cleared.tap('清除')
  expect(cleared.onGetMap).toHaveBeenCalledWith({ address: null, latitude: null, longitude: null })
})

test('says nothing of a fix that fails after its page has closed', async () => {
  const { wrapper, locate } = await open({ address: 'Narita' })
  let fail = (_cause: Error) => {}
  locate.mockReturnValue(new Promise((_, reject) => (fail = reject)))
  await wrapper.findAll('button').at(-1)?.trigger('click')
  wrapper.unmount()
  fail(new Error('timeout'))
  await flushPromises()
  expect([locate.mock.calls.length, toastText()]).toEqual([1, undefined])
})

test('leaves the place that a draft has brought while the first fix was on its way', async () => {
  const form = reactive({ address: undefined as string | undefined })
  const fix = heldReply()
  vi.spyOn(device, 'getBestLocation').mockReturnValue(fix.reply as ReturnType<typeof device.getBestLocation>)
  const onGetMap = vi.fn()
  const draw = () => h(VyMapNavigator, { ...form, 'onGet-map': onGetMap })
  await openTestPage('/pages/form/parking/save', () => {}, draw)
  form.address = 'Narita'
  await flushPromises()
  fix.release({ latitude: 35, longitude: 139 })
  await flushPromises()
  expect(onGetMap).not.toHaveBeenCalled()
})
