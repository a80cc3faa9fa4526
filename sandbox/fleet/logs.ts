/*
 * Keeps the change history of cars, each entry holding the car before and after as JSON. Both the
 * seed and logUpdate build their rows with entry, so seeded and live entries have the same shape.
 * The fleet routes call logUpdate after a car is updated, and read the entries back by carId.
 */
import type { Call } from '../core/api.ts'
import { defineCollection, type NewRow } from '../core/collection.ts'
import { demoAccounts } from '../core/staff.ts'
import { dayAt, timeText } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { cars, type Car } from '../firm/cars.ts'

interface CarLog {
  id: number
  carId: number
  operName: string
  /** Year, month, day, hour, minute and second. */
  operTime: number[]
  /**
   * The car after the change, as JSON, with the trace added under _trace; oldParam is the car
   * before it and has no trace.
   */
  operParam: string
  oldParam: string
  remark: string | null
  /** Addresses, separated by commas. */
  photo: string
}

interface Change {
  operName: string
  time: string
  trace: Record<string, string | undefined>
  remark?: unknown
  photo?: unknown
}

/**
 * Splitting at every non-digit turns "2024-05-01 14:20:00" into [2024, 5, 1, 14, 20, 0]. A remark
 * that is not text becomes null, and photos that are not a list become an empty string.
 */
const entry = (before: Car, after: Car, change: Change): NewRow<CarLog> => ({
  carId: after.id,
  operName: change.operName,
  operTime: change.time.split(/\D/).map(Number),
  oldParam: JSON.stringify(before),
  operParam: JSON.stringify({ ...after, _trace: change.trace }),
  remark: typeof change.remark === 'string' ? change.remark : null,
  photo: Array.isArray(change.photo) ? change.photo.join(',') : '',
})

export const carLogs = defineCollection<CarLog>('carLogs', (tenant) =>
  cars(tenant).rows.flatMap((car) => [
    entry({ ...car, carTyre: null, etcNumber: '' }, car, {
      operName: demoAccounts.admin.nickname,
      time: dayAt(-40, '14:20'),
      trace: { client: 'html', page: '车辆管理', action: '修改车辆' },
    }),
    entry({ ...car, status: car.status === 0 ? 4 : 0 }, car, {
      operName: demoAccounts.manager.nickname,
      time: car.retentionTime,
      trace: { client: 'app', page: 'App车辆状态编辑', action: '更新车辆状态' },
      remark: '外装を確認済み',
      photo: [samplePhoto(tenant, 'car', car.id % 4)],
    }),
  ]),
)

/** A header that is not Latin-1 arrives percent-encoded as a whole. */
function traceHeader({ request }: Call, name: string) {
  const value = request.header(`x-oper-${name}`)
  // decodeURIComponent throws on a stray percent sign, as in "100%"; the header is then kept as it
  // came, so that a bad trace does not fail the update.
  try {
    return value && decodeURIComponent(value)
  } catch {
    return value
  }
}

export function logUpdate(car: Car, before: Car, call: Call) {
  const names = ['client', 'page', 'action', 'route']
  // Remark and photos are read from the body, because the fleet's serverFields blanks them on the
  // car.
  carLogs(call.tenant).insert(
    entry(before, car, {
      operName: call.user.nickname,
      time: timeText(),
      trace: Object.fromEntries(names.map((name) => [name, traceHeader(call, name)])),
      remark: call.body.remark,
      photo: call.body.photo,
    }),
  )
}
