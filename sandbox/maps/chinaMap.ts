import type { Context } from 'hono'
import type { Api } from '../core/api.ts'

const BAD_KEY = { status: 311, message: 'key格式错误' }
const NO_RESULT = { status: 347, message: '查询无结果' }

/** Roughly how far the China map datum lies from a GPS fix around Shanghai. */
const DATUM_SHIFT = { lat: -0.002, lng: 0.0045 }
const REACH_DEGREES = 0.3

const places = [
  { lat: 35.772, lng: 140.3929, address: '千葉県成田市古込1-1 成田国際空港' },
  { lat: 35.6812, lng: 139.7671, address: '東京都千代田区丸の内1丁目' },
  { lat: 34.4347, lng: 135.244, address: '大阪府泉佐野市泉州空港北1 関西国際空港' },
  { lat: 42.7752, lng: 141.6923, address: '北海道千歳市美々 新千歳空港' },
  { lat: 31.23, lng: 121.47, address: '上海市黄浦区人民大道' },
]

/** Both paths take "latitude,longitude" under one query name, and refuse a call without a key. */
const pointService = (name: string, answer: (lat: number, lng: number) => object) => (context: Context) => {
  const [lat = NaN, lng = NaN] = (context.req.query(name) ?? '').split(',').map(Number)
  return context.json(context.req.query('key') ? answer(lat, lng) : BAD_KEY)
}

export function chinaMapRoutes({ app }: Api) {
  app.get(
    '/china-map/ws/coord/v1/translate',
    pointService('locations', (lat, lng) => ({
      status: 0,
      locations: [{ lat: lat + DATUM_SHIFT.lat, lng: lng + DATUM_SHIFT.lng }],
    })),
  )

  app.get(
    '/china-map/ws/geocoder/v1/',
    pointService('location', (lat, lng) => {
      const near = places.find((place) => Math.hypot(place.lat - lat, place.lng - lng) < REACH_DEGREES)
      return near ? { status: 0, result: { address: near.address } } : NO_RESULT
    }),
  )
}
