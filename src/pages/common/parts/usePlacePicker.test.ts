/*
 * Drives the place picker on a test page against a stubbed Google Maps and a mocked browser
 * location. The stub keeps every callback, so a test decides when and in which order searches,
 * nearby lists and fixes are answered. Timers are faked, and a test moves time forward by exact
 * amounts to reach the pauses after typing, after a map move and before the first fix. What the
 * picker hands back is read from the calls of one shared mock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import type { LocationFix } from '@/platform/location'
import { browserLocation } from '@/platform/location/browser'
import { openTestPage, toastText } from '@/testing/testPage'
import { usePlacePicker } from './usePlacePicker'

vi.mock('@/platform/location/browser', () => ({ browserLocation: { get: vi.fn() } }))
/**
 * Mock factories are moved above the imports, so the variable they use has to be hoisted with
 * them.
 */
const leaveWith = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tab', () => ({ useLeaveWith: () => leaveWith }))

type Respond = (results: object[] | null, status?: string) => void

/** The map service, with its answers left to the test. */
function stubService() {
  // The map writes its centre and listeners here. A test moves the pin by setting the centre and
  // calling idle, and marks the move as the user's by calling dragstart first.
  const service = {
    center: { lat: 0, lng: 0 },
    idle: () => {},
    dragstart: () => {},
    nearby: [] as Respond[],
    searches: new Map<string, Respond>(),
  }
  // Fills in the status OK, so that a test names a status only where it matters.
  const later =
    (respond: Respond): Respond =>
    (results, status = 'OK') =>
      respond(results, status)
  class MapView {
    constructor(_element: HTMLElement, { center }: Pick<typeof service, 'center'>) {
      service.center = center
    }
    getCenter = () => service.center
    addListener = (event: 'idle' | 'dragstart', listener: () => void) => (service[event] = listener)
    panTo = (center: typeof service.center) => {
      service.center = center
      service.idle()
    }
    /**
     * Class fields are set in order, so this one must stay below panTo.
     */
    setCenter = this.panTo
  }
  class PlacesService {
    nearbySearch = (_request: object, respond: Respond) => service.nearby.push(later(respond))
    textSearch = ({ query }: { query: string }, respond: Respond) =>
      service.searches.set(query, later(respond))
  }
  class Geocoder {
    /**
     * No address is ever found, which is why the place handed back further down has an empty one.
     */
    geocode = () => Promise.reject(new Error('ZERO_RESULTS'))
  }
  const event = { clearInstanceListeners: () => {} }
  vi.stubGlobal('google', { maps: { Map: MapView, Geocoder, event, places: { PlacesService } } })
  return service
}

/**
 * Also lets waiting promise callbacks run, so a wait of 0 is enough after an answer has been
 * given.
 */
const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
/**
 * Without a latitude the longitude is undefined too, which makes a place that has no coordinates.
 */
const place = (name: string, lat?: number) => ({ name, geometry: { location: { lat, lng: lat && 139 } } })

async function openPicker() {
  const service = stubService()
  const { exposed: picker } = await openTestPage('/pages/common/chooseLocation', usePlacePicker, (exposed) =>
    h('div', { ref: exposed.mapElement }),
  )
  // Answers the search made on opening. The first place has no coordinates and is dropped, yet the
  // other keeps the number of its position in the answer, hence the id p_1.
  service.nearby[0]?.([place('Nowhere'), place('Cafe', 35)])
  await wait()
  return { picker, service }
}

beforeEach(() => {
  // Only these two are faked; promises and the clock stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The default is a phone that refuses its location; tests that need a fix replace this.
  vi.mocked(browserLocation).get.mockRejectedValue(new Error('denied'))
})
afterEach(() => {
  vi.useRealTimers()
  leaveWith.mockClear()
})

// Typing again at 349 ms restarts the pause, so the single letter is never searched. The text is
// trimmed, and run searches without waiting for the pause.
it('searches once typing pauses, and drops superseded answers', async () => {
  const { picker, service } = await openPicker()
  picker.search.type('a')
  await wait(349)
  picker.search.type(' ab ')
  await wait(350)
  picker.search.type('abc')
  void picker.search.run()
  expect([...service.searches.keys()]).toEqual(['ab', 'abc'])

  service.searches.get('abc')?.([place('New', 35)])
  // The older search answers last and with a failure; neither its status nor its missing results
  // may replace the newer answer.
  service.searches.get('ab')?.(null, 'REQUEST_DENIED')
  await wait(350)
  expect(picker.search).toMatchObject({ loading: false, results: [{ _id: 's_0', name: 'New' }] })
  expect(picker.mapError.value).not.toContain('denied')

  picker.search.type('')
  expect(picker.search).toMatchObject({ isActive: false, results: [] })
})

it('lists a place without coordinates only in a search, and refuses to hand it back', async () => {
  const { picker, service } = await openPicker()
  expect(picker.nearby.places.map(({ _id }) => _id)).toEqual(['p_1'])

  picker.search.type('x')
  await wait(350)
  service.searches.get('x')?.([place('Nowhere')])
  await wait()
  picker.search.results.forEach(picker.selectSearchResult)
  picker.confirmLocation()
  expect(toastText()).toBe('Location failed')
  expect(leaveWith).not.toHaveBeenCalled()
  // The map still stands at its default centre, so selecting the place did not move it.
  expect(service.center.lat).toBe(35.6812)
  expect(picker.nearby.loading).toBe(false)
})

// The failure of the first fix shows 1000 ms after opening, not at 999. Until the user drags the
// map, the pin stands at the default centre and nothing is selected, so confirming hands nothing
// back.
it('offers no current place before a fix, and after a refused one only where the user has put the pin', async () => {
  const { picker, service } = await openPicker()
  for (const [after, notice] of [
    [999, ''],
    [1, 'Location failed'],
  ] as const) {
    await wait(after)
    expect(picker.mapError.value).toBe(notice)
    expect(picker.nearby).toMatchObject({ places: [{ name: 'Cafe' }], selected: undefined })
    picker.confirmLocation()
  }
  expect(leaveWith).not.toHaveBeenCalled()

  service.dragstart()
  service.center = { lat: 36, lng: 140 }
  service.idle()
  // Confirmed without waiting for the list: the pin's row follows the map at once, and only the
  // search waits.
  picker.confirmLocation()
  expect(leaveWith.mock.calls).toMatchObject([[{ name: 'Current Location', latitude: 36 }]])
  expect(picker.mapError.value).toBe('')
})

it('hands back where the pin is now, once, however late the lists arrive', async () => {
  const { picker, service } = await openPicker()
  service.dragstart()
  for (const lat of [36, 37]) {
    service.center = { lat, lng: 140 }
    service.idle()
    await wait(220)
  }
  // This answers the search at latitude 36, which the one at 37 has superseded. The latter is
  // still open when the user confirms.
  service.nearby[1]?.([])
  await wait()
  picker.confirmLocation()
  picker.confirmLocation()
  expect(leaveWith.mock.calls).toEqual([
    [{ name: 'Current Location', address: '', latitude: 37, longitude: 140, placeId: '' }],
  ])
})

it('keeps a chosen place when the map moves on, and shows a failure until a good answer', async () => {
  const { picker, service } = await openPicker()
  picker.nearby.places.forEach(picker.selectPoi)
  await wait(220)
  service.nearby[1]?.(null, 'UNKNOWN_ERROR')
  await wait()
  expect(picker.mapError.value).toBe('Google POI unavailable (UNKNOWN_ERROR)')
  expect(picker.nearby.places).toHaveLength(1)

  service.idle()
  await wait(220)
  // An empty result counts as a good answer and clears the notice. The cafe stays selected
  // although the new list lacks it.
  service.nearby[2]?.([], 'ZERO_RESULTS')
  await wait()
  expect(picker.mapError.value).toBe('')
  expect(picker.nearby.selected?.name).toBe('Cafe')
})

it('tells of a failed fix only when asked for one, and reloads on a fix at the same spot', async () => {
  const { picker, service } = await openPicker()
  await wait(1000)
  expect(toastText()).toBeUndefined()
  await picker.relocate()
  expect(toastText()).toBe('Location failed')

  // The mock hands out this same object each time, so setting its latitude later turns the
  // unusable fix into a good one. That one lies at the map's default centre.
  const fix = { latitude: NaN, longitude: 139.7671, accuracy: 5, altitude: null }
  vi.mocked(browserLocation).get.mockResolvedValue(fix)
  await picker.relocate()
  expect(picker.mapError.value).toBe('Location failed')

  fix.latitude = 35.6812
  await picker.relocate()
  await wait(220)
  service.nearby[1]?.([])
  await wait()
  expect(picker.mapError.value).toBe('')
  expect(picker.nearby.loading).toBe(false)
})

it('hands back a rough fix, not the default point, when the exact one times out', async () => {
  // Code 3 is the timeout of the browser's geolocation errors; only the request for high accuracy
  // fails with it here.
  const timeout = Object.assign(new Error('Timeout expired'), { code: 3 })
  const rough = { latitude: 43.06, longitude: 141.35, accuracy: 900, altitude: null }
  vi.mocked(browserLocation).get.mockImplementation(({ enableHighAccuracy }) =>
    enableHighAccuracy ? Promise.reject(timeout) : Promise.resolve(rough),
  )
  const { picker, service } = await openPicker()
  await wait(1000 + 220)
  service.nearby[1]?.([])
  await wait()
  picker.confirmLocation()
  expect(leaveWith.mock.calls).toMatchObject([
    [{ name: 'Current Location', latitude: 43.06, longitude: 141.35 }],
  ])
})

it('says nothing of a first fix that fails after the one that was asked for', async () => {
  // Requests are kept in the order they were made: the first fix, then the one asked for. A third,
  // if the refusal leads to one, is refused as well.
  const answers: { resolve: (fix: LocationFix) => void; reject: (error: Error) => void }[] = []
  vi.mocked(browserLocation).get.mockImplementation(
    () => new Promise((resolve, reject) => answers.push({ resolve, reject })),
  )
  const { picker } = await openPicker()
  await wait(1000)
  void picker.relocate()
  await wait()
  answers[1]?.resolve({ latitude: 43.06, longitude: 141.35, accuracy: 5, altitude: null })
  await wait()
  answers[0]?.reject(new Error('denied'))
  await wait()
  answers[2]?.reject(new Error('denied'))
  await wait()
  expect(picker.mapError.value).toBe('')
  expect(picker.nearby.selected?.latitude).toBe(43.06)
})

it('moves to the first fix, but not once the user has moved the map', async () => {
  let giveFix = (_fix: LocationFix) => {}
  vi.mocked(browserLocation).get.mockImplementation(() => new Promise((resolve) => (giveFix = resolve)))
  for (const isDragged of [false, true]) {
    const { service } = await openPicker()
    await wait(1000)
    // The start of a drag is enough to hold the map where it is, even before the centre has
    // changed.
    if (isDragged) service.dragstart()
    giveFix({ latitude: 43.06, longitude: 141.35, accuracy: 5, altitude: null })
    await wait()
    expect(service.center.lat).toBe(isDragged ? 35.6812 : 43.06)
  }
})
