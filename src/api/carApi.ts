import type { Car, CarListQuery, CarLogEntry, InsuranceCompanyRow } from '@/domain/car/record'
import type { CarStatusCounts } from '@/domain/car/status'
import { toPhotoList } from '@/domain/form/normalize'
import { isRecord, toArray, toText, type Id, type MaybeId } from '@/domain/values'
import { attempt } from '@/utils/attempt'
import { noteSession } from '@/utils/auth'
import { checkEdit } from '@/utils/checked'
import { apiPath, http, SESSION_EXPIRED, type CallOptions } from '@/utils/request'
import { tellLists } from '@/utils/updateItem'

interface InsuranceCompany {
  id: Id
  companyName?: string | null
  insuranceName?: string | null
  name?: string | null
}

export const listCar = (params?: CarListQuery) => http.page<Car>('/admin/car/list', { params })

/** The updates that are on their way, each with what it changes in which car. */
const unanswered = new Map<Promise<Car>, Partial<Car>>()

const unansweredOf = (id: MaybeId) => [...unanswered].filter(([, car]) => toText(car.id) === toText(id))

function readCar(id: MaybeId, options?: CallOptions) {
  const read = http.record<Car>(apiPath`/admin/car/${id}`, options)
  return tellLists('car', read, ({ data }) => ({ id, item: data }))
}

const untilAnswered = (id: MaybeId) => Promise.allSettled(unansweredOf(id).map(([update]) => update))

/** Waits for the car's updates: read before them, it would go back whole with the next one and undo them. */
export async function getCar(id: MaybeId) {
  await untilAnswered(id)
  return readCar(id)
}

/** The server takes the whole car, and logs what differs under the `trace`. Resolves the car as it was sent. */
export function updateCar(opened: Car, changes: Partial<Car>, options?: CallOptions) {
  const { id } = opened
  const earlier = untilAnswered(id)
  // The screen shows what is on its way as if it were stored.
  const unchanged = Object.assign({}, opened, ...unansweredOf(id).map(([, car]) => car)) as Car
  const isSameSession = noteSession()
  async function send() {
    await earlier
    if (!isSameSession()) throw SESSION_EXPIRED
    const read = async () => (await readCar(id)).data
    const step = { opened, unchanged, mine: changes, restsOn: Object.keys(changes) }
    return checkEdit(read, step, async (car) => {
      await http.put('/admin/car', car, options)
      return car
    })
  }
  const update = send()
  unanswered.set(update, { ...changes, id })
  // The server fills in times and names, so the lists learn of the change from a read.
  void attempt(update.then(() => readCar(id, { silentErrorToast: true })))
  return update.finally(() => unanswered.delete(update))
}

/** The counts by status are the first row. */
export async function statistics(params?: CarListQuery) {
  const reply = await http.page<CarStatusCounts>('/admin/car/statistics', { params })
  return isRecord(reply.data) ? { ...reply, rows: [reply.data as CarStatusCounts], total: 1 } : reply
}

export async function listCarLogs(id: MaybeId) {
  const reply = await http.get(apiPath`/admin/car/carLogs/${id}`)
  const data = toArray<CarLogEntry>(reply.data).map((entry) => ({
    ...entry,
    photo: toPhotoList(entry.photo),
  }))
  return { ...reply, data }
}

export async function insuranceCompanyTreeSelect() {
  const reply = await http.page<InsuranceCompany>('/admin/insuranceCompany/tree')
  const rows = reply.rows.map((row): InsuranceCompanyRow => {
    const name = row.companyName || row.insuranceName || row.name || ''
    return { ...row, companyName: name, label: name, value: row.id }
  })
  return { ...reply, rows }
}

/** @public */
export const addCar = (car: Omit<Car, 'id'>, options?: CallOptions) => http.post('/admin/car', car, options)

/** @public */
export const delCar = (id: MaybeId) => http.delete(apiPath`/admin/car/${id}`)

/** @public */
export const updateCarNextStatus = (body: object, options?: CallOptions) =>
  http.put('/admin/car/nextStatus', body, options)
