/*
 * Answers, day by day, how many cars are free, leave, come back or lack an assignment. The route
 * narrows the fleet and the uncancelled orders to the garages and model groups asked for,
 * daysBetween lists the days, and describeDay counts each one. Nothing is stored: each request
 * works from the current rows.
 */
import type { Api } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { dayOf, dayText } from '../core/time.ts'
import { cars, type Car } from '../firm/cars.ts'
import { OrderStatus, type Order } from '../orders/order.ts'
import { orders } from '../orders/seed.ts'

const DAY = 86_400_000
/** How far a range without an end looks ahead. */
const USUAL_DAYS = 14
const MOST_DAYS = 366
/**
 * Status 2 is what the fleet statistics count as rentNum, so cars that are out still belong to the
 * capacity; describeDay subtracts the bookings from it.
 */
const RENTABLE = [0, 2]
const AWAITING_REPAIR = 4
const UPGRADES = [3, 6]

function daysBetween(start: string, end?: string) {
  const first = Date.parse(start)
  // Both ends count, hence the 1: from 2024-05-01 to 2024-05-03 is 2 + 1 = 3 days. An end before
  // the start gives an empty list, and an unreadable date turns the sum below into NaN and is
  // refused.
  const length = end ? (Date.parse(end) - first) / DAY + 1 : USUAL_DAYS
  if (Number.isNaN(first + length)) refuse('请求参数不正确')
  return Array.from({ length: Math.min(length, MOST_DAYS) }, (_, index) =>
    dayOf(new Date(first + index * DAY).toISOString()),
  )
}

function describeDay(date: string, fleet: Car[], bookings: Order[]) {
  const pickUps = bookings.filter(({ startTime }) => dayOf(startTime) === date)
  const returns = bookings.filter(({ endTime }) => dayOf(endTime) === date)
  // The days of pick-up and return both count as out. That is why freeNum adds the day's returns
  // back and rentNum does not: with 10 rentable, 4 out and 1 of them returning, freeNum is 7 and
  // rentNum 6.
  const outThatDay = bookings.filter(
    ({ startTime, endTime }) => dayOf(startTime) <= date && date <= dayOf(endTime),
  )
  const rentable = fleet.filter(({ status }) => RENTABLE.includes(status)).length
  const count = (some: Order[], test: (order: Order) => boolean) => some.filter(test).length
  const isOneWay = (order: Order) => order.getAddressId !== order.returnAddressId
  return {
    date,
    getCarNum: pickUps.length,
    returnCarNum: returns.length,
    returnMissCarNum: count(returns, ({ carId }) => !carId),
    freeNum: rentable - outThatDay.length + returns.length,
    rentNum: rentable - outThatDay.length,
    getMissCarNum: count(pickUps, ({ carId }) => !carId),
    isContinuousNum: count(pickUps, (next) =>
      returns.some((last) => last !== next && last.carId === next.carId),
    ),
    outNum: count(pickUps, isOneWay),
    callInNum: count(returns, isOneWay),
    updateNum: count(pickUps, ({ matchType }) => UPGRADES.includes(matchType)),
    scheduledUnavailableNum:
      date === dayText() ? fleet.filter(({ status }) => status === AWAITING_REPAIR).length : 0,
  }
}

export function availabilityRoutes(api: Api) {
  api.get('/car/manager/freeCar', 'car:car-status:query', ({ tenant, query }) => {
    // A missing or empty list lets everything through. Splitting at the commas compares whole
    // values, so asking for garage 12 does not match garage 1.
    const among = (list: string | undefined, value: unknown) =>
      !list || list.split(',').includes(String(value))
    const isAsked = (garageId: number, group: string) =>
      among(query.garageIds, garageId) && among(query.carModelGroups, group)
    const fleet = cars(tenant).rows.filter((car) => isAsked(car.carGarageId, car.carModelGroup))
    const bookings = orders(tenant).rows.filter(
      (order) =>
        order.status !== OrderStatus.cancelled &&
        isAsked(order.matchGarageId ?? order.getAddressId, order.carModelGroup || order.carOrderModelGroup),
    )
    const days = daysBetween(query.getStartTime ?? dayText(), query.getEndTime)
    return ok(days.map((date) => describeDay(date, fleet, bookings)))
  })
}
