import { differenceInDays } from '@/domain/dates'
import type { Id } from '@/domain/values'

export const OrderStatus = {
  unconfirmed: 0,
  awaitingPickUp: 1,
  awaitingReturn: 2,
  done: 3,
  cancelled: 4,
} as const

export const TaskType = { pickUp: 1, return: 2 } as const
export type TaskType = (typeof TaskType)[keyof typeof TaskType]

export interface OrderNote {
  id: Id
  notesType?: number
  noteOperUser?: string
  noteOperTime?: string
  noteRemark?: string
}

type Yen = number | null

/**
 * One booking. Lists show it once for each of its two tasks, and `orderType` tells which task a row is.
 * The server sends more fields than these, and changes must carry them all back.
 */
export interface RentalOrder {
  id: number
  orderId: string
  status: number
  orderType: number
  executeTime: string
  source?: number | null
  isInsurance?: number | null

  startTime?: string
  endTime?: string
  realStartTime?: string
  realEndTime?: string
  getAddressId?: Id
  getAddress?: string
  returnAddressId?: Id
  returnAddress?: string
  realGetAddress?: string
  realReturnAddress?: string

  carType?: string
  carOrderModelGroup?: string
  matchType?: number
  carModelGroup?: string
  realCarName?: string
  carId?: Id
  carNumber?: string
  matchGarageId?: number

  /** Null while nobody has taken the task; a missing field counts as taken. */
  userId?: Id | null
  nickName?: string
  returnUserId?: Id | null
  returnNickName?: string

  orderNotes?: string
  onSiteNotes?: string
  remarks?: OrderNote[] | null
  remark?: string
  packageOut?: string
  customerPackageOut?: string

  customerName?: string
  customerContact?: string
  phone?: string
  email?: string
  flightNumber?: string
  countryOfOrigin?: string
  /** The customer's contact channel, whichever app it is. */
  kakaoTalk?: number | string | null

  packageFee?: Yen
  oneWayFee?: Yen
  pickupOtherFee?: Yen
  dropoffOtherFee?: Yen
  settlementMoney?: Yen
  isResponsible?: number | null
  cancelMoney?: Yen

  // Only on rows of the history.
  carOrderPickUp?: { totalMoney?: Yen } | null
  carOrderReturn?: { totalMoney?: Yen } | null
  carOrderFine?: { fineMoney?: Yen } | null
  carOrderAccident?: { accidentMoney?: Yen } | null
  carOrderCommission?: { commissionMoney?: Yen } | null
  carOrderReimbursement?: { oilMoney?: Yen; parkingMoney?: Yen; ticketMoney?: Yen; otherMoney?: Yen } | null
}

export const isPickUp = (task: Pick<RentalOrder, 'orderType'>) => task.orderType === TaskType.pickUp

/** Both tasks of an order share its `id`, so a row is known by order number and task type. */
export const taskKey = (task: Pick<RentalOrder, 'orderId' | 'orderType'>) =>
  `${task.orderId}/${task.orderType}`

/** The assigned plate; empty where the server holds a dash for "none yet". */
export function plateOf({ carNumber }: Pick<RentalOrder, 'carNumber'>): string {
  const plate = (carNumber ?? '').trim()
  return plate === '-' || plate === '--' ? '' : plate
}

/** The entries of `remarks` that are meant for the staff on site. */
export const shownNotes = ({ remarks }: Pick<RentalOrder, 'remarks'>) =>
  (remarks ?? []).filter(({ notesType }) => Number(notesType) === 1)

/** Started days between the booked times; unknown while one of them is missing, or the return comes first. */
export function leaseDays({
  startTime,
  endTime,
}: Pick<RentalOrder, 'startTime' | 'endTime'>): number | undefined {
  const days = differenceInDays(startTime, endTime)
  return days >= 0 ? days : undefined
}

/** The fields that hold the driver of the pick-up or of the return. */
export const driverFields = (
  ofPickUp: boolean,
  { userId, nickName }: { userId?: Id | null; nickName?: string },
) => (ofPickUp ? { userId, nickName } : { returnUserId: userId, returnNickName: nickName })

export const driverOf = (order: RentalOrder, ofPickUp: boolean) =>
  ofPickUp
    ? { userId: order.userId, nickName: order.nickName }
    : { userId: order.returnUserId, nickName: order.returnNickName }
