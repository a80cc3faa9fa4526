/*
 * Keeps reminders for users and shows them together with their orders. A stored reminder has the
 * order's id and only what the order can't tell, such as its former start; withOrder looks up the
 * rest at each read, so a changed order needs no change here. Both routes begin with own, which
 * limits them to the caller's rows.
 */
import type { Api, Call } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok } from '../core/reply.ts'
import { demoAccounts } from '../core/staff.ts'
import { earlierToday } from '../core/time.ts'
import { garages } from '../firm/places.ts'
import { orders } from '../orders/seed.ts'

interface Reminder {
  id: number
  userId: number
  /**
   * The order's numeric id, not the orderId text that the answer shows.
   */
  orderDbId: number
  /**
   * Can name more than one type, separated by commas, as in 'urgent,relocation'.
   */
  reminderType: string
  isRead: number
  /** Where the car of a relocation stands. */
  currentGarageId?: number
  /** Of a time change. */
  oldStartTime?: string
  changedAt?: string
}

const reminders = defineCollection<Reminder>('reminders', (tenant) => {
  // Keeps the day of order 3 and replaces the clock time: the order is seeded for 10:00, so the
  // reminder tells of a move from 08:00 to 10:00.
  const oldStartTime = `${orders(tenant).require(3).startTime.slice(0, 10)} 08:00:00`
  return [demoAccounts.admin, demoAccounts.manager, demoAccounts.driver].flatMap(({ id: userId }) => [
    {
      userId,
      orderDbId: 3,
      reminderType: 'time_change',
      isRead: 1,
      oldStartTime,
      changedAt: earlierToday(90),
    },
    { userId, orderDbId: 2, reminderType: 'relocation', isRead: 0, currentGarageId: 1 },
    { userId, orderDbId: 1, reminderType: 'urgent,relocation', isRead: 0, currentGarageId: 3 },
  ])
})

/**
 * Hands out the stored rows themselves, which is why markAllAsRead can simply set isRead on them.
 */
const own = ({ tenant, user }: Call) => reminders(tenant).rows.filter(({ userId }) => userId === user.id)

/** A reminder shows its order as it is now, and goes when the order does. */
function withOrder({ tenant }: Call, { id, currentGarageId, ...reminder }: Reminder) {
  const order = orders(tenant).find(reminder.orderDbId)
  // The caller uses flatMap, where an empty array vanishes and a plain object stays as one item.
  if (!order) return []
  const { orderId, customerName, customerContact, carNumber, startTime, getAddress, returnAddress } = order
  // returnAddress is blank when it equals the pick-up address, and newStartTime has a value only
  // if the reminder kept an old one.
  return {
    ...reminder,
    reminderId: id,
    ...{ orderId, customerName, customerContact, carNumber, startTime, getAddress },
    returnAddress: returnAddress === getAddress ? '' : returnAddress,
    newStartTime: reminder.oldStartTime && startTime,
    matchGarage: garages(tenant).find(order.matchGarageId)?.garageName,
    currentGarageName: garages(tenant).find(currentGarageId)?.garageName,
  }
}

export function reminderRoutes(api: Api) {
  const access = 'sys:urgent:order'

  api.get('/admin/reminder/list', access, (call) =>
    ok(
      own(call)
        .flatMap((reminder) => withOrder(call, reminder))
        .reverse(),
    ),
  )
  api.post('/admin/reminder/markAllAsRead', access, (call) => {
    for (const reminder of own(call)) reminder.isRead = 1
    return ok()
  })
}
