import { tr } from '@/locales'
import { parseExtraData } from '../extraData'
import { textOf } from '../wire'

type Fields = Record<string, unknown>

export interface FavoriteOrderSummary {
  orderId: string
  pickupLabel: string
  returnLabel: string
  pickupLine: string
  returnLine: string
}

/** The names under which saved order cards hold each leg. The field `either` may hold a place or a time. */
const legs = {
  pickup: {
    address: [
      'getAddress',
      'pickupAddress',
      'pickUpAddress',
      'getStoreName',
      'pickupStoreName',
      'pickUpStoreName',
      'pickUp',
      'pickup',
    ],
    time: ['pickUpTime', 'pickupTime', 'startTime', 'getTime'],
    either: 'pickUp',
  },
  return: {
    address: [
      'returnAddress',
      'dropOffAddress',
      'dropoffAddress',
      'returnStoreName',
      'dropOffStoreName',
      'returnStore',
      'return',
    ],
    time: ['returnTime', 'endTime'],
    either: 'return',
  },
}

const isFavoriteDateTimeLike = (text: string) => /\d{4}[-/]\d{1,2}[-/]\d|\d:\d{2}/.test(text)

const pickFavoriteValue = (fields: Fields, names: string[]) =>
  names.map((name) => textOf(fields[name]).trim()).find(Boolean) ?? ''

function getFavoriteOrderAddress(order: Fields, leg: keyof typeof legs) {
  const address = pickFavoriteValue(order, legs[leg].address)
  return isFavoriteDateTimeLike(address) ? '' : address
}

function lineOf(order: Fields, leg: keyof typeof legs) {
  const either = pickFavoriteValue(order, [legs[leg].either])
  const time = pickFavoriteValue(order, legs[leg].time) || (isFavoriteDateTimeLike(either) ? either : '')
  return `${getFavoriteOrderAddress(order, leg)} ${time}`.trim()
}

/** `previewText` stands in for a missing order number. */
export function buildFavoriteOrderSummary(payload: Fields, previewText: string): FavoriteOrderSummary | null {
  const order = { ...parseExtraData(payload.extraData), ...parseExtraData(payload.content) }
  const orderId = pickFavoriteValue(order, ['orderId', 'id', 'text']) || previewText
  const [pickupLine, returnLine] = [lineOf(order, 'pickup'), lineOf(order, 'return')]
  if (!orderId && !pickupLine && !returnLine) return null
  return { orderId, pickupLabel: tr('取车'), returnLabel: tr('还车'), pickupLine, returnLine }
}
