import { padTwo } from '@/domain/dates'
import { boundsOf, type Point } from '@/domain/geo/location'
import { tr } from '@/locales'
import { initialOf } from '../people'
import type { Participant } from './participants'

export const ME = 'me'

const MY_COLOR = '#2563eb'
const PALETTE = [MY_COLOR, '#16a34a', '#f59e0b', '#ef4444', '#6b7280', '#8b5cf6', '#0f766e', '#dc2626']

const dot = (id: string, { latitude, longitude }: Point, title: string, color = MY_COLOR) => ({
  id,
  latitude,
  longitude,
  title,
  shortLabel: initialOf(title) || 'M',
  color,
})

/** A coloured dot for each, the user's own first. */
export const markerPayloads = (me: Point | null, myNickName: string, others: readonly Participant[]) => [
  ...(me ? [dot(ME, me, myNickName || tr('我'))] : []),
  ...others.map((one, index) =>
    dot(one.userId, one, one.nickName || tr('成员'), PALETTE[(index + 1) % PALETTE.length]),
  ),
]

/** Empty for an avatar that cannot be downloaded. */
export function avatarAddress(avatar: string, apiRoot: string): string {
  if (avatar.startsWith('http')) return avatar
  return avatar.startsWith('/') ? apiRoot + avatar : ''
}

/** A centre and a zoom that roughly show all points, for when `fitPoints` cannot be used. */
export function roughViewOf(points: Point[]) {
  const { north, south, east, west } = boundsOf(points)
  const center = { latitude: (north + south) / 2, longitude: (east + west) / 2 }
  return { center, scale: points.length > 2 ? 11 : 13 }
}

export const formatDuration = (seconds: number) =>
  `${padTwo(Math.floor(seconds / 60))}:${padTwo(seconds % 60)}`
