import { computed, onMounted, reactive, ref, shallowRef } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { toPoint, type Point } from '@/domain/geo/location'
import type { ImFrame } from '@/domain/im/frames'
import type { LocationShareFrame } from '@/domain/im/liveShare/frames'
import { applyShareFrame, type Participant, type SenderRule } from '@/domain/im/liveShare/participants'
import { numberOf, textOf } from '@/domain/im/wire'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { getBestLocation, getLocation, requestLocationPermission } from '@/platform/location'
import { onUnload, usePage } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { leavePage } from '@/utils/tab'
import { useBackgroundLimit } from './useBackgroundLimit'

const REPORT_MS = 3000
const HIGH_ACCURACY_WAIT_MS = 5000

/** What the two share maps do differently. */
interface ShareView {
  readSender: SenderRule
  toasts: () => { permissionRefused: string; noPosition: string }
  /** Stands in for a position that is not known. */
  mapCenter: () => Point
  /** If set, a first fix without valid coordinates starts no share. If not, the share starts at `mapCenter`. */
  needsSoundFix?: boolean
  onStart(point: Point): void
  onMove(point: Point): void
  onParticipants(frame: ImFrame): void
}

/** The user's live share with the route's conversation: it starts with the page and runs once. */
export function useLocationShare(view: ShareView) {
  const { query } = usePage()
  const im = useImStore()
  const conversationId = numberOf(query.conversationId)
  const myUserId = textOf(numberOf(query.userId) || '')

  const stage = ref<'idle' | 'sharing' | 'ended'>('idle')
  const isSharing = computed(() => stage.value === 'sharing')
  const myLocation = shallowRef<Point | null>(null)
  const participants = shallowRef<Participant[]>([])
  const sharingSeconds = ref(0)
  let intervals: ReturnType<typeof setInterval>[] = []

  const send = (frame: LocationShareFrame) => bus.emit('ws_send', { ...frame, conversationId })
  const sendStart = (point: Point) => send({ type: 'location_share_start', ...point })

  async function startSharing() {
    if (!conversationId) return
    const isRefused = platformName === 'android' && !(await requestLocationPermission())
    if (stage.value !== 'idle') return
    if (isRefused) showToast(view.toasts().permissionRefused)
    await doGetLocation()
  }

  async function doGetLocation() {
    const { value: fix } = await attempt(getBestLocation(HIGH_ACCURACY_WAIT_MS))
    if (stage.value !== 'idle') return
    const point = fix && toPoint(fix.latitude, fix.longitude)
    if (!point) showToast(view.toasts().noPosition)
    if (point || !(fix && view.needsSoundFix)) doSendStart(point ?? view.mapCenter())
  }

  function doSendStart(point: Point) {
    stage.value = 'sharing'
    myLocation.value = point
    sendStart(point)
    intervals = [
      setInterval(() => sharingSeconds.value++, 1000),
      setInterval(() => void reportLocation(), REPORT_MS),
    ]
    view.onStart(point)
  }

  async function reportLocation() {
    const { value: fix } = await attempt(getLocation())
    const point = fix && toPoint(fix.latitude, fix.longitude)
    if (!point || !isSharing.value) return
    myLocation.value = point
    send({ type: 'location_share_update', ...point })
    view.onMove(point)
  }

  function handleLocationShareEvent(frame: ImFrame) {
    if (numberOf(frame.conversationId) !== conversationId) return
    const fallback = myLocation.value ?? view.mapCenter()
    const room = { participants: participants.value, myUserId, fallback, readSender: view.readSender }
    const next = applyShareFrame(room, frame)
    if (!next) return
    participants.value = next
    view.onParticipants(frame)
  }

  function cleanup() {
    const hasRun = isSharing.value
    stage.value = 'ended'
    for (const interval of intervals) clearInterval(interval)
    if (!hasRun) return
    if (participants.value.length === 0) im.endLocationShare(conversationId)
    send({ type: 'location_share_end' })
  }

  function endShare() {
    cleanup()
    void leavePage()
  }

  // With its socket the server has lost the share, and the start may never have arrived.
  useAppEvent('websocket:connected', () => {
    if (isSharing.value && myLocation.value) sendStart(myLocation.value)
  })
  useBackgroundLimit(isSharing, cleanup)
  onMounted(startSharing)
  onUnload(cleanup)

  return reactive({
    isSharing,
    myLocation,
    participants,
    participantCount: computed(() => Number(isSharing.value) + participants.value.length),
    sharingSeconds,
    handleLocationShareEvent,
    endShare,
  })
}

export type LocationShare = ReturnType<typeof useLocationShare>
