import { computed, onMounted, reactive, ref, shallowRef } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { toPoint, type Point } from '@/domain/geo/location'
import type { ImFrame } from '@/domain/im/frames'
import { applyShareFrame, type Participant, type SenderRule } from '@/domain/im/liveShare/participants'
import { numberOf, textOf } from '@/domain/im/wire'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import {
  getBestLocation,
  getLocation,
  requestLocationPermission,
  type LocationFix,
} from '@/platform/location'
import { onUnload, usePage } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import { useImStore } from '@/store/modules/im'
import { attempt } from '@/utils/attempt'
import { leavePage } from '@/utils/tab'
import { useBackgroundLimit } from './useBackgroundLimit'

const REPORT_MS = 3000

/** What the two share maps do differently. */
interface ShareView {
  readSender: SenderRule
  toasts: () => { permissionRefused: string; noPosition: string }
  /** Stands in for a member's position that is not known. */
  mapCenter: () => Point
  onStart(point: Point): void
  onMove(point: Point): void
  onParticipants(frame: ImFrame): void
}

type ShareFrame =
  ({ type: 'location_share_start' | 'location_share_update' } & Point) | { type: 'location_share_end' }

/** The user's live share with the route's conversation: it starts with the page and runs once. */
export function useLocationShare(view: ShareView) {
  const { query, isVisible } = usePage()
  const im = useImStore()
  const conversationId = numberOf(query.conversationId)
  const myUserId = textOf(numberOf(query.userId) || '')

  const stage = ref<'idle' | 'sharing' | 'ended'>('idle')
  const isWaiting = computed(() => stage.value === 'idle')
  const isSharing = computed(() => stage.value === 'sharing')
  const myLocation = shallowRef<Point | null>(null)
  const participants = shallowRef<Participant[]>([])
  const sharingSeconds = ref(0)
  const intervals: ReturnType<typeof setInterval>[] = []

  const send = (frame: ShareFrame) => bus.emit('ws_send', { ...frame, conversationId })
  const sendStart = (point: Point) => send({ type: 'location_share_start', ...point })

  async function startSharing() {
    if (!conversationId) return
    const isRefused = platformName === 'android' && !(await requestLocationPermission())
    if (!isWaiting.value) return
    if (isRefused) showToast(view.toasts().permissionRefused)
    await locate(getBestLocation())
    if (isWaiting.value) showToast(view.toasts().noPosition)
    keepLocating()
  }

  function keepLocating() {
    if (stage.value === 'ended') return
    intervals.push(
      setInterval(() => {
        if (isSharing.value) void locate(getLocation())
        // A phone that sees no satellites has only a rough fix to start with.
        else if (isVisible.value) void locate(getBestLocation())
      }, REPORT_MS),
    )
  }

  /** The first real position starts the share: any other would send colleagues to the wrong place. */
  async function locate(request: Promise<LocationFix>) {
    const { value: fix } = await attempt(request)
    const point = fix && toPoint(fix.latitude, fix.longitude)
    if (!point || stage.value === 'ended') return
    myLocation.value = point
    if (!isSharing.value) return doSendStart(point)
    send({ type: 'location_share_update', ...point })
    view.onMove(point)
  }

  function doSendStart(point: Point) {
    stage.value = 'sharing'
    sendStart(point)
    intervals.push(setInterval(() => sharingSeconds.value++, 1000))
    view.onStart(point)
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

  useAppEvent('location_share', handleLocationShareEvent)
  // With its socket the server has lost the share, and the start may never have arrived.
  useAppEvent('websocket:connected', () => {
    if (isSharing.value && myLocation.value) sendStart(myLocation.value)
  })
  useBackgroundLimit(isSharing, cleanup)
  onMounted(startSharing)
  onUnload(cleanup)

  return reactive({
    isWaiting,
    isSharing,
    myLocation,
    participants,
    participantCount: computed(() => Number(isSharing.value) + participants.value.length),
    sharingSeconds,
    endShare,
  })
}

export type LocationShare = ReturnType<typeof useLocationShare>
