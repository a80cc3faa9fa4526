/*
 * Serves the fleet: the car resource itself, status counts, the log of one car and the list of
 * insurers. serveResource does the general work for cars and is given the filters, serverFields to
 * derive fields before a save and logUpdate to record a change after it. The statistics use the
 * same filters as the car resource, so the counts can follow a filtered list.
 */
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import { contains, equals, filterRows, type Filters } from '../core/filters.ts'
import { ok, page } from '../core/reply.ts'
import { serveResource } from '../core/resource.ts'
import { timeText } from '../core/time.ts'
import { cars, insurers, OUT_OF_SERVICE, type Car } from '../firm/cars.ts'
import { carLogs, logUpdate } from './logs.ts'

const READ = 'car:manager:query'

const countedStatuses = {
  rentNum: 2,
  freeNum: 0,
  todoNum: 3,
  repairedNum: 4,
  stopNum: 5,
  forsaleNum: 6,
  selfUseNum: 8,
  tobeNum: 7,
}

/**
 * Months are compared as text, which works for the form 2024-05, and both ends are included. A car
 * without the time matches neither bound.
 */
const monthFilters = (field: 'createTime' | 'outageTime'): Filters<Car> => ({
  [`${field}Start`]: ({ [field]: time }, [month]) => !!time && time.slice(0, 7) >= month,
  [`${field}End`]: ({ [field]: time }, [month]) => !!time && time.slice(0, 7) <= month,
})

const filters: Filters<Car> = {
  carId: equals('id'),
  carNumber: contains('carNumber'),
  status: equals('status'),
  // A car with no tyre value counts as 0, so asking for 0 finds it too.
  carTyre: ({ carTyre }, [tyre]) => (carTyre ?? 0) === Number(tyre),
  isInsurance: equals('isInsurance'),
  insuranceCompanyId: equals('insuranceCompanyId'),
  garageIds: equals('carGarageId'),
  carModelGroups: equals('carModelGroup'),
  ...monthFilters('createTime'),
  ...monthFilters('outageTime'),
}

/** What the server fills in by itself. A remark and photos belong to the log, not to the car. */
function serverFields({ tenant, body }: Call, stored?: Car) {
  // The body wins over the stored car, so a partial update is judged by the values the car will
  // have.
  const sent = { ...stored, ...body }
  // Keeps the stored time while the field is unchanged and takes the present time once it differs.
  // On a create there is no stored car, so a field that was sent gets the present time and one
  // left out stays without.
  const changedAt = (field: keyof Car, time: keyof Car) =>
    sent[field] === stored?.[field] ? (stored?.[time] as string | undefined) : timeText()
  // Also serves as outageTime: a car that stays out of service keeps the time it went out, even
  // when other fields are edited.
  const retentionTime = changedAt('status', 'retentionTime')
  return {
    insuranceCompanyName: insurers(tenant).find(sent.insuranceCompanyId)?.companyName ?? null,
    engineUpdateTime: changedAt('engineNumber', 'engineUpdateTime'),
    carTyreUpdateTime: changedAt('carTyre', 'carTyreUpdateTime'),
    retentionTime,
    outageTime: sent.status === OUT_OF_SERVICE ? retentionTime : null,
    remark: undefined,
    photo: undefined,
  }
}

export function fleetRoutes(api: Api) {
  serveResource(api, {
    path: '/car/manager',
    collection: cars,
    permission: 'car:manager',
    filters,
    beforeSave: serverFields,
    afterUpdate: logUpdate,
  })

  api.get('/car/manager/statistics', READ, (call) => {
    const rows = filterRows(cars(call.tenant).rows, filters, call)
    const counts = Object.entries(countedStatuses).map(([field, status]) => {
      return [field, rows.filter((car) => car.status === status).length]
    })
    // allNum counts every filtered car, including those whose status is not in countedStatuses,
    // such as 1, so it can exceed the sum of the others.
    return ok({ allNum: rows.length, ...Object.fromEntries(counts) })
  })

  api.get('/car/manager/carLogs/:id', READ, ({ tenant, params }) =>
    ok(carLogs(tenant).rows.filter(({ carId }) => carId === Number(params.id))),
  )

  api.get('/car/insurance/page', SIGNED_IN, ({ tenant, query }) => page(insurers(tenant).rows, query))
}
