/*
 * Drives the map navigator on a test page, with the device's location and map calls spied on and
 * the address lookup replaced. The first tests draw the component alone and watch the places it
 * emits. The later ones put it into a save form through openForm, to see when a place is looked
 * for anew and how a submit waits for a search under way. Held replies let a test act while a fix
 * is still pending.
 */
import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import { useSaveForm } from '@/composables/form/useSaveForm'
import * as device from '@/platform/location'
import { heldReply } from '@/testing/fakeServer'
import { openTestPage, toastText } from '@/testing/testPage'
import VyMapNavigator from './vy-map-navigator.vue'

vi.mock('@/utils/geocode', () => ({
  // The address is made from the latitude, so "at 35" or "at 36" tells which fix a form has taken.
  resolvePlace: async (point: { latitude: number }) => ({ ...point, address: `at ${point.latitude}` }),
}))

/**
 * Clicks the button with exactly this text. Where there is none, nothing happens, and the test has
 * to notice by its result.
 */
const tapper = (wrapper: VueWrapper) => async (text: string) => {
  await wrapper
    .findAll('button')
    .find((button) => button.text() === text)
    ?.trigger('click')
  await flushPromises()
}

async function open(props: { address: string; latitude?: number; longitude?: number }) {
  // Locating is refused unless a test sets another answer, so a place that shows up can only be
  // the one passed in.
  const locate = vi.spyOn(device, 'getBestLocation').mockRejectedValue(new Error('denied'))
  const openMap = vi.spyOn(device, 'openLocation').mockResolvedValue()
  const onGetMap = vi.fn()
  const { wrapper } = await openTestPage(
    '/pages/form/parking/save',
    () => {},
    () => h(VyMapNavigator, { ...props, 'onGet-map': onGetMap }),
  )
  return { wrapper, tap: tapper(wrapper), locate, openMap, onGetMap }
}

test('does not open the map at 0, 0 for an address without coordinates', async () => {
  const { tap, openMap } = await open({ address: 'Narita' })
  await tap('地图中查看')
  expect([toastText(), openMap.mock.calls]).toEqual(['位置信息不完整', []])
})

test('keeps a stored place until it is cleared, also when a new fix fails', async () => {
  const place = { address: 'Narita', latitude: 35.77, longitude: 140.39 }
  const { wrapper, tap, locate, openMap, onGetMap } = await open(place)
  // A place with coordinates is taken as it is, without a search on opening.
  expect(locate).not.toHaveBeenCalled()
  await tap('地图中查看')
  expect(openMap).toHaveBeenCalledWith({ ...place, name: 'Narita', scale: 18 })
  await tap('重新定位')
  expect([toastText(), wrapper.text()]).toEqual([
    '获取定位失败，请检查定位权限',
    expect.stringContaining('Narita'),
  ])
  // The failed fix emits nothing, so the form is not told to replace its stored place.
  expect(onGetMap).not.toHaveBeenCalled()

  const cleared = await open(place)
  await cleared.tap('清除')
  // Clearing sends nulls for the address and both coordinates, so no old coordinates stay behind
  // without their address.
  expect(cleared.onGetMap).toHaveBeenCalledWith({ address: null, latitude: null, longitude: null })
})

test('says nothing of a fix that fails after its page has closed', async () => {
  const { wrapper, locate } = await open({ address: 'Narita' })
  let fail = (_cause: Error) => {}
  // The promise hands out its reject function at once, so fail is ready before the click starts
  // the search.
  locate.mockReturnValue(new Promise((_, reject) => (fail = reject)))
  await wrapper.findAll('button').at(-1)?.trigger('click')
  wrapper.unmount()
  fail(new Error('timeout'))
  await flushPromises()
  // The one call is the click's: a stored address, even without coordinates, starts no search on
  // opening.
  expect([locate.mock.calls.length, toastText()]).toEqual([1, undefined])
})

test('leaves the place that a draft has brought while the first fix was on its way', async () => {
  const form = reactive({ address: undefined as string | undefined })
  const fix = heldReply()
  vi.spyOn(device, 'getBestLocation').mockReturnValue(fix.reply as ReturnType<typeof device.getBestLocation>)
  const onGetMap = vi.fn()
  const draw = () => h(VyMapNavigator, { ...form, 'onGet-map': onGetMap })
  await openTestPage('/pages/form/parking/save', () => {}, draw)
  // The form opens without an address, which starts the first fix. The draft's address arrives
  // while that fix is held, and the late fix must then not overwrite it.
  form.address = 'Narita'
  await flushPromises()
  fix.release({ latitude: 35, longitude: 139 })
  await flushPromises()
  expect(onGetMap).not.toHaveBeenCalled()
})

/** A new form that was opened at 35 degrees north. */
async function openForm() {
  const fixAt = (latitude: number) => ({ latitude, longitude: 139, accuracy: 9, altitude: null })
  // The reset drops calls and answers left on the spy, as the tests below count searches from the
  // opening on.
  const locate = vi.spyOn(device, 'getBestLocation').mockReset().mockResolvedValue(fixAt(35))
  const add = vi.fn(async (_: object) => {})
  const { exposed, page, wrapper } = await openTestPage(
    '/pages/form/parking/save',
    () =>
      useSaveForm({
        api: { add },
        blank: () => ({ remark: '', parkingAddress: null as string | null }),
        draft: { key: () => 'parking-1' },
        onSaved: () => {},
      }),
    ({ form }) =>
      h(VyMapNavigator, {
        address: form.parkingAddress,
        'onGet-map': ({ address }) => (form.parkingAddress = address),
      }),
  )
  return { ...exposed, page, wrapper, tap: tapper(wrapper), locate, fixAt, add }
}

type OpenForm = Awaited<ReturnType<typeof openForm>>

// Each row gives what the user does before leaving, the address expected on return, and the number
// of searches, the one on opening included. Asking by hand makes 2 before the page is left, so the
// return adds none.
test.each<[string, (opened: OpenForm) => unknown, string | null, number]>([
  ['only looked at is located again', () => {}, 'at 36', 2],
  ['begun keeps its place', ({ form }) => (form.remark = 'B-12'), 'at 35', 1],
  ['whose place was asked for by hand keeps that', ({ tap }) => tap('重新定位'), 'at 35', 2],
  ['whose place was cleared stays without', ({ tap }) => tap('清除'), null, 1],
  ['already filed keeps its place', ({ submit }) => submit(), 'at 35', 1],
])('a form %s when its user comes back to it', async (_, use, address, searches) => {
  const opened = await openForm()
  await use(opened)
  await flushPromises()
  opened.page.setVisible(false)
  // A search made on return would give "at 36", which sets it apart from the place found on
  // opening.
  opened.locate.mockResolvedValue(opened.fixAt(36))
  opened.page.setVisible(true)
  await flushPromises()
  expect([opened.form.parkingAddress, opened.locate.mock.calls.length]).toEqual([address, searches])
})

test('a submit waits for the place that is looked for, and files no other', async () => {
  const { tap, submit, locate, fixAt, add } = await openForm()
  const refused = heldReply()
  // The refusal comes only when the held reply is released, so the submit begins while the search
  // is still running.
  locate.mockReturnValueOnce(refused.reply.then(() => Promise.reject(new Error('denied'))))
  await tap('重新定位')
  const first = submit()
  refused.release(null)
  await first
  // The form still holds "at 35" from its opening, but the user has asked for a new place, so the
  // old one is not filed in its stead.
  expect([toastText(), add.mock.calls]).toEqual(['获取定位失败，请检查定位权限', []])

  const found = heldReply()
  locate.mockReturnValueOnce(found.reply.then(() => fixAt(36)))
  await tap('重新定位')
  const second = submit()
  await flushPromises()
  // Everything else has settled by now; just the held search keeps the submit from filing.
  expect(add).not.toHaveBeenCalled()
  found.release(null)
  await second
  expect(add.mock.calls).toMatchObject([[{ parkingAddress: 'at 36' }]])
})

test('a submit ends also where nobody answers whether the place may be known, or its user goes back', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { tap, submit, locate, add, wrapper } = await openForm()
  // This search never settles, as when a permission prompt is left unanswered.
  locate.mockReturnValue(new Promise(() => {}))
  await tap('重新定位')
  const first = submit()
  // The submit has to give up within these 30 seconds, or the test would hang on the next line.
  await vi.advanceTimersByTimeAsync(30_000)
  await first
  expect(toastText()).toBe('获取定位失败，请检查定位权限')

  await tap('重新定位')
  const second = submit()
  // Leaving the page during the wait ends the submit too, with another text and still without
  // filing.
  wrapper.unmount()
  await vi.advanceTimersByTimeAsync(30_000)
  await second
  expect([toastText(), add.mock.calls]).toEqual(['操作失败', []])
  vi.useRealTimers()
})
