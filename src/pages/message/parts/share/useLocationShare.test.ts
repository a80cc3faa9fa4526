import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ImFrame } from '@/domain/im/frames'
import { senderWithPosition } from '@/domain/im/liveShare/participants'
import { buildShareCard } from '@/domain/im/shareCard'
import { bus } from '@/platform/bus'
import {
  getBestLocation,
  getLocation,
  requestLocationPermission,
  type LocationFix,
} from '@/platform/location'
import { useImStore } from '@/store/modules/im'
import { openTestPage, toastText } from '@/testing/testPage'
import { leavePage } from '@/utils/tab'
import { useLocationShare } from './useLocationShare'

vi.mock('@/platform/location')
vi.mock('@/utils/tab')

const HERE = { latitude: 35.7, longitude: 140.3 }
const CENTER = { latitude: 1, longitude: 2 }
const FIX = { ...HERE, accuracy: 5, altitude: null }
const wait = vi.advanceTimersByTimeAsync
let sent: ImFrame[] = []
const sentKinds = () => sent.map(({ type }) => type.replace('location_share_', ''))

/** Keeps the next answer back; the result gives it. */
function holdFix(ask: typeof getLocation | typeof getBestLocation) {
  let answer: (fix: LocationFix) => void
  vi.mocked(ask).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  return () => answer(FIX)
}

async function openShare() {
  const { exposed, page } = await openTestPage('/share?conversationId=3&userId=4', () => ({
    im: useImStore(),
    share: useLocationShare({
      readSender: senderWithPosition,
      toasts: () => ({ permissionRefused: 'refused', noPosition: 'lost' }),
      mapCenter: () => CENTER,
      onStart() {},
      onMove() {},
      onParticipants() {},
    }),
  }))
  return { ...exposed, page }
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  vi.resetAllMocks()
  vi.mocked(requestLocationPermission).mockResolvedValue(true)
  vi.mocked(getBestLocation).mockResolvedValue(FIX)
  vi.mocked(getLocation).mockResolvedValue(FIX)
  sent = []
  bus.on('ws_send', (frame) => sent.push(frame))
})
afterEach(() => {
  bus.off('ws_send')
  vi.useRealTimers()
})

it('reports every three seconds, skips a failed fix, and ends once with nothing after it', async () => {
  const { share, page } = await openShare()
  vi.mocked(getLocation).mockRejectedValueOnce({ code: 2 })
  await wait(6000)
  const answer = holdFix(getLocation)
  await wait(3000)
  share.endShare()
  answer()
  await page.emit('onUnload')
  await wait(9000)
  expect(sent).toEqual([
    { type: 'location_share_start', conversationId: 3, ...HERE },
    { type: 'location_share_update', conversationId: 3, ...HERE },
    { type: 'location_share_end', conversationId: 3 },
  ])
  expect(share.sharingSeconds).toBe(9)
})

it('starts anew on each new socket, for as long as it runs', async () => {
  const { share } = await openShare()
  bus.emit('websocket:connected')
  share.endShare()
  bus.emit('websocket:connected')
  expect(sentKinds()).toEqual(['start', 'start', 'end'])
})

it.each(['by its arrow', 'by going back'])('never starts once the page is left %s', async (how) => {
  const answer = holdFix(getBestLocation)
  const { share, page } = await openShare()
  if (how === 'by its arrow') share.endShare()
  else await page.emit('onUnload')
  answer()
  await wait(9000)
  expect(sent).toEqual([])
  expect(vi.getTimerCount()).toBe(0)
  expect(leavePage).toHaveBeenCalledTimes(Number(how === 'by its arrow'))
})

it.each([
  ['none', () => Promise.reject({ code: 1 })],
  ['a broken one', () => Promise.resolve({ ...FIX, latitude: NaN })],
])('tells nobody a position before the first real one: %s at first', async (_, firstAnswer) => {
  vi.mocked(getBestLocation).mockImplementationOnce(firstAnswer).mockImplementationOnce(firstAnswer)
  vi.mocked(getLocation).mockRejectedValue({ code: 3 })
  const { share, page } = await openShare()
  expect([toastText(), share.isWaiting, share.participantCount]).toEqual(['lost', true, 0])
  await wait(3000)
  bus.emit('websocket:connected')

  page.setVisible(false)
  await wait(6000)
  expect(sent).toEqual([])
  page.setVisible(true)
  await wait(3000)
  expect(sent).toEqual([{ type: 'location_share_start', conversationId: 3, ...HERE }])
  expect([share.isWaiting, share.participantCount]).toEqual([false, 1])
})

it('tells of a refused permission and asks for the position all the same', async () => {
  vi.mocked(requestLocationPermission).mockResolvedValue(false)
  await openShare()
  expect([toastText(), sentKinds()]).toEqual(['refused', ['start']])
})

it('outlasts nine seconds out of sight but not ten, and leaves only when shown again', async () => {
  const { share, page } = await openShare()
  page.setVisible(false)
  await wait(9000)
  page.setVisible(true)
  await wait(2000)
  expect(share.isSharing).toBe(true)

  page.setVisible(false)
  await wait(10_000)
  expect(sentKinds().at(-1)).toBe('end')
  expect(leavePage).not.toHaveBeenCalled()
  // Woken by a notification, whose page covers it at once.
  page.setVisible(true)
  page.setVisible(false)
  await wait(0)
  expect(leavePage).not.toHaveBeenCalled()
  page.setVisible(true)
  await wait(0)
  expect(leavePage).toHaveBeenCalledOnce()
  expect(sentKinds().filter((kind) => kind === 'end')).toHaveLength(1)
})

it('limits a share that began out of sight, also when the timers stood still', async () => {
  const answer = holdFix(getBestLocation)
  const { page } = await openShare()
  page.setVisible(false)
  await wait(20_000)
  answer()
  await wait(0)
  vi.setSystemTime(Date.now() + 60_000)
  page.setVisible(true)
  expect(sentKinds()).toEqual(['start', 'end'])
})

it.each([
  [3, 'location_share_start'],
  [5, 'location_share_end'],
])('ends the cards only as the last one (somebody shares in chat %i)', async (conversationId, text) => {
  const { share, im } = await openShare()
  const start = { type: 'location_share_start', conversationId, fromUserId: 7, messageId: 1, ...HERE }
  im.SET_MESSAGES({ conversationId: 3, messages: [buildShareCard(start, 'other', 0) ?? []].flat() })
  bus.emit('location_share', start)
  share.endShare()
  expect(im.getConversationMessages(3)).toMatchObject([{ text }])
})
