/*
 * Fills a tenant's order collection from the table of bookings. A booking's place in the table
 * gives its id; the id picks the car and the customer, and the car's garage picks the store. Days
 * are offsets from today, so the orders lie around the day of seeding. What particulars holds for
 * an id is laid over the finished order last and replaces derived values.
 */
import { defineCollection, type NewRow, type Tenant } from '../core/collection.ts'
import { demoAccounts, type AccountName } from '../core/staff.ts'
import { dayAt } from '../core/time.ts'
import { cars, type Car } from '../firm/cars.ts'
import { stores } from '../firm/places.ts'
import { customers } from './customers.ts'
import { OrderStatus, type Order } from './order.ts'

const { unconfirmed, awaitingPickUp, awaitingReturn, done, cancelled } = OrderStatus

type Driver = AccountName | null
/** OrderStatus, pick-up day (0 is today) and time, days of hire, return time, and the two drivers. */
type Booking = [number, number, string, number, string, Driver, Driver]

/** Order n has the id n, the number `orderNumber(n)` and car n. */
const bookings: Booking[] = [
  [awaitingPickUp, 0, '09:30', 3, '18:00', 'driver', 'driver'],
  [unconfirmed, 0, '11:00', 2, '10:30', 'driver', null],
  [awaitingReturn, -3, '10:00', 3, '13:30', 'driver', 'driver'],
  [awaitingPickUp, 0, '15:00', 5, '12:00', 'driver', 'driver2'],
  [awaitingReturn, -2, '14:00', 2, '17:30', 'driver2', 'driver'],
  [unconfirmed, 0, '19:00', 4, '16:00', null, null],
  [awaitingReturn, -4, '09:00', 5, '11:00', 'driver3', null],
  [unconfirmed, 1, '08:30', 6, '19:00', 'driver', 'driver'],
  [awaitingPickUp, 1, '13:00', 2, '13:00', 'driver2', 'driver3'],
  [unconfirmed, 1, '16:30', 3, '09:00', null, null],
  [awaitingReturn, -1, '12:30', 3, '15:00', 'driver', 'driver'],
  [unconfirmed, 2, '10:00', 7, '10:00', 'driver', 'driver3'],
  [done, -6, '10:00', 4, '16:00', 'driver', 'driver'],
  [done, -9, '13:30', 5, '11:00', 'driver', 'driver2'],
  [done, -8, '09:00', 3, '18:30', 'driver2', 'driver'],
  [done, -14, '15:00', 6, '12:00', 'driver3', 'driver3'],
  [done, -20, '11:30', 2, '17:00', 'driver', 'driver'],
  [cancelled, 2, '14:00', 3, '14:00', 'driver', 'driver'],
  [unconfirmed, 3, '09:00', 4, '17:00', null, 'driver2'],
  [awaitingPickUp, 3, '12:00', 2, '12:00', 'driver3', 'driver'],
  [unconfirmed, 4, '17:30', 5, '10:00', 'driver2', 'driver2'],
  [unconfirmed, 6, '10:30', 3, '15:30', null, null],
]

/**
 * Runs within particulars(), so the day before is counted from the moment an order is booked and
 * not from when the module loads.
 */
const note = (id: number, notesType: number, noteRemark: string) => ({
  id,
  notesType,
  noteRemark,
  noteOperUser: demoAccounts.manager.nickname,
  noteOperTime: dayAt(-1, '17:20'),
})

/** What sets some orders apart, by id. */
const particulars = (): Record<number, Partial<Order>> => ({
  1: {
    orderNotes: '客人带两名儿童，请提前装好儿童座椅。',
    remarks: [note(1, 1, '航班可能晚点 30 分钟，请在到达大厅等候。'), note(2, 2, '系统自动派车')],
    packageOut: 'チャイルドシート,1;ETCカード,1;',
  },
  3: {
    orderNotes: '还车后直接送客人去航站楼。',
    onSiteNotes: '右后门有旧划痕，取车时已拍照。',
    packageOut: 'ETCカード,1;',
  },
  4: {
    preselect: [
      { equipmentId: 2, quantity: 2 },
      { equipmentId: 5, quantity: 1 },
    ],
  },
  13: { packageOut: 'スタッドレスタイヤ,1;ETCカード,1;', realEndTime: dayAt(-2, '16:45') },
  18: { isResponsible: 0 },
  22: { carId: null, carNumber: '--', carModelGroup: '', realCarName: '', matchGarageId: null, matchType: 7 },
})

/**
 * Order 7 becomes MV260841007. The payment seed calls this too, so that its bills name orders from
 * this table.
 */
export const orderNumber = (id: number) => `MV2608${41_000 + id}`

/**
 * These five fields describe one car and have to change together, or an order would show the
 * number of one car with the garage of another. The entry for order 22 clears the same five.
 */
export const assignedCar = (car: Car) => ({
  carId: car.id,
  carNumber: car.carNumber,
  carModelGroup: car.carModelGroup,
  realCarName: car.carName,
  matchGarageId: car.carGarageId,
})

/**
 * Needs a car with the order's own id, and a store with the id of that car's garage. There are no
 * defaults for either, so a longer table of bookings needs enough cars.
 */
function book(tenant: Tenant, id: number, booking: Booking): NewRow<Order> {
  const [status, day, startClock, days, endClock, pickUpBy, returnBy] = booking
  const car = cars(tenant).require(id)
  const from = stores(tenant).require(car.carGarageId)
  // Orders 6, 11, 16 and 21 go back to store 2, the others to where they started. from itself is
  // passed on in that case, since the one-way fee compares the two objects by identity.
  const to = id % 5 === 1 && id > 1 ? stores(tenant).require(2) : from
  // The return day counts from the pick-up day: -3 and 3 days of hire make 0, a return today.
  const [startTime, endTime] = [dayAt(day, startClock), dayAt(day + days, endClock)]
  // Order 1 is hired for 3 days and returns to its own store, so it costs 3 × 7,700 = 23,100.
  // settlementMoney below is 90% of package and one-way fee, here 20,790.
  const fees = {
    packageFee: days * 7_700,
    oneWayFee: to === from ? 0 : 5_500,
    pickupOtherFee: 0,
    dropoffOtherFee: 0,
  }
  // Decides whether realStartTime repeats the planned start or stays empty. realEndTime is filled
  // for done alone, as a car awaiting return isn't back yet.
  const pickedUp = status === awaitingReturn || status === done
  // Later entries win, so particulars has to stay last. Customers repeat once the ids run past
  // their number, and a null driver passes through && as null, with an empty nickname beside it.
  return {
    ...(customers[(id - 1) % customers.length] as (typeof customers)[number]),
    ...assignedCar(car),
    ...fees,
    orderId: orderNumber(id),
    status,
    source: (id * 3 + 2) % 10,
    isInsurance: id % 4 === 2 ? 0 : 1,
    startTime,
    endTime,
    realStartTime: pickedUp ? startTime : '',
    realEndTime: status === done ? endTime : '',
    getAddressId: from.id,
    getAddress: from.storeName,
    returnAddressId: to.id,
    returnAddress: to.storeName,
    realGetAddress: '',
    realReturnAddress: '',
    carType: car.carName,
    carOrderModelGroup: car.carModelGroup,
    matchType: 1,
    userId: pickUpBy && demoAccounts[pickUpBy].id,
    nickName: pickUpBy ? demoAccounts[pickUpBy].nickname : '',
    returnUserId: returnBy && demoAccounts[returnBy].id,
    returnNickName: returnBy ? demoAccounts[returnBy].nickname : '',
    orderNotes: '',
    onSiteNotes: '',
    remarks: [],
    packageOut: '',
    customerPackageOut: '',
    preselect: [],
    settlementMoney: Math.round((fees.packageFee + fees.oneWayFee) * 0.9),
    isResponsible: null,
    cancelMoney: 0,
    createTime: dayAt(day - 12, '20:15'),
    ...particulars()[id],
  }
}

/**
 * Add new bookings at the end. A line put in between shifts the ids after it, and with them the
 * cars and order numbers, while particulars, the payment history and the reminders go on naming
 * orders by their old position.
 */
export const orders = defineCollection<Order>('orders', (tenant) =>
  bookings.map((booking, index) => book(tenant, index + 1, booking)),
)
