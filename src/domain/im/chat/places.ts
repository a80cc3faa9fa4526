/*
 * Builds the location payload of a message from a picked place, and reads a usable point back from
 * a message.
 */
import type { Point } from '@/domain/geo/location'
import { hasCoordinates, type PickedPlace } from '@/domain/geo/place'
import { tr } from '@/locales'
import { resolveLocationPayload } from './bubbles'
import type { ImPlace } from '../kinds'
import type { ImMessage } from '../message'
import { textOf } from '../wire'

export const toPlacePayload = ({ name, address, latitude, longitude, placeId }: PickedPlace): ImPlace => ({
  title: name || tr('当前位置'),
  address,
  latitude,
  longitude,
  placeId,
})

/**
 * A text without a leading number gives NaN. Both coordinates of a point come from the same
 * source, never one from each.
 */
const toDegrees = (value: unknown) => Number.parseFloat(textOf(value))

/** From the message's fields, else from its content. A coordinate of 0 counts as missing. */
export const getMessagePoint = (message: ImMessage): Point | undefined =>
  [message, resolveLocationPayload(message)]
    .map(({ latitude, longitude }) => ({ latitude: toDegrees(latitude), longitude: toDegrees(longitude) }))
    .find(hasCoordinates)
