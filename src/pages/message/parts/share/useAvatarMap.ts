import { watchEffect } from 'vue'
import { useWebMap } from '@/composables/useWebMap'
import type { Point } from '@/domain/geo/location'
import { DEFAULT_CENTER, hasCoordinates } from '@/domain/geo/place'
import { ME, roughViewOf } from '@/domain/im/liveShare/drawing'
import { senderAsIntroduced } from '@/domain/im/liveShare/participants'
import { usePage } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import { useLocationShare } from './useLocationShare'
import { useMarkerIcons } from './useMarkerIcons'

const MY_ICON = '/static/mylocal.png'
const MEMBER_ICON = '/static/test_tx.png'
/** The closest zoom of a fit: for two people side by side it would otherwise show no street. */
const CLOSEST_SCALE = 18

/** A share as avatars. The view follows the user until dragged, and fits all when somebody comes or goes. */
export function useAvatarMap() {
  const { nickName = '', avatar = '' } = usePage().query
  let initCenter = DEFAULT_CENTER
  let mapScale = 16
  let userDragged = false

  const { mapElement, map, loadError, retry } = useWebMap({
    center: () => initCenter,
    zoom: () => mapScale,
    onReady(readyMap) {
      readyMap.onDragStart(() => (userDragged = true))
      fitAllPoints()
    },
  })

  const share = useLocationShare({
    readSender: senderAsIntroduced,
    toasts: () => ({ permissionRefused: '获取定位权限失败', noPosition: '获取定位失败' }),
    mapCenter: () => initCenter,
    onStart: reCenter,
    onMove(point) {
      if (!userDragged) moveTo(point)
      retry()
    },
    onParticipants({ type }) {
      if (type !== 'location_share_update') fitAllPoints()
    },
  })

  const iconOf = useMarkerIcons(() => [avatar, ...share.participants.map((one) => one.avatar)])
  const allMarkers = () => [
    ...(share.myLocation
      ? [{ ...share.myLocation, id: ME, title: nickName, picture: iconOf(avatar) ?? MY_ICON }]
      : []),
    ...share.participants.map((one) => ({
      ...one,
      id: one.userId,
      title: one.nickName,
      picture: iconOf(one.avatar) ?? MEMBER_ICON,
    })),
  ]
  watchEffect(() => map.value?.setMarkers(allMarkers()))

  function moveTo(point: Point) {
    initCenter = { latitude: point.latitude, longitude: point.longitude }
    map.value?.panTo(point)
  }

  function fitAllPoints() {
    const points = [
      ...(share.myLocation ? [share.myLocation] : []),
      ...share.participants.filter(hasCoordinates),
    ]
    if (!points[0]) return
    if (points.length === 1) return moveTo(points[0])
    if (map.value && platformName !== 'ios')
      return map.value.fitPoints(points, { margin: 80, maxZoom: CLOSEST_SCALE })

    const { center, scale } = roughViewOf(points)
    initCenter = center
    mapScale = scale
    map.value?.setView(center, scale)
  }

  function reCenter() {
    userDragged = false
    if (share.myLocation) moveTo(share.myLocation)
  }

  return { share, mapElement, loadError, reCenter }
}
