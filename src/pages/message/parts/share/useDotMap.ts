import { watchEffect } from 'vue'
import { useWebMap } from '@/composables/useWebMap'
import type { Point } from '@/domain/geo/location'
import { DEFAULT_CENTER } from '@/domain/geo/place'
import { markerPayloads } from '@/domain/im/liveShare/drawing'
import { pointOf, senderWithPosition } from '@/domain/im/liveShare/participants'
import { tr } from '@/locales'
import { usePage } from '@/platform/pages'
import { useLocationShare } from './useLocationShare'

const CLOSE_ZOOM = 16

/** A share as coloured dots. The view keeps everybody in sight until the user drags it. */
export function useDotMap() {
  const { query } = usePage()
  let mapCenter = DEFAULT_CENTER
  let userDragged = false

  const { mapElement, map, loadError, retry } = useWebMap({
    center: () => mapCenter,
    zoom: 15,
    failureText: tr('地图加载失败'),
    onReady(readyMap) {
      readyMap.onDragStart(() => (userDragged = true))
      showEverybody()
    },
  })

  const share = useLocationShare({
    readSender: senderWithPosition,
    toasts: () => ({ permissionRefused: tr('获取定位权限失败'), noPosition: tr('获取定位失败') }),
    mapCenter: () => mapCenter,
    onStart: focusOn,
    onMove(point) {
      mapCenter = point
      retry()
    },
    onParticipants(frame) {
      mapCenter = share.myLocation ?? pointOf(frame) ?? mapCenter
      if (!userDragged) showEverybody()
    },
  })

  const markers = () => markerPayloads(share.myLocation, query.nickName ?? '', share.participants)
  watchEffect(() => map.value?.setMarkers(markers()))

  function focusOn(point: Point) {
    mapCenter = point
    map.value?.setView(point, CLOSE_ZOOM)
  }

  function showEverybody() {
    const points = markers()
    if (points.length > 1) map.value?.fitPoints(points, { margin: 56, maxZoom: CLOSE_ZOOM })
    else if (points[0]) map.value?.setView(points[0], CLOSE_ZOOM)
    else map.value?.setCenter(mapCenter)
  }

  function reCenter() {
    if (!share.myLocation) return
    userDragged = false
    focusOn(share.myLocation)
  }

  return { share, mapElement, mapError: loadError, reCenter }
}
