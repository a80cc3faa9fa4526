/**
 * Describes an order, its statuses and how it splits into two tasks. The status numbers form a
 * sequence that isOpen compares by size, so a new status has to fit into that order. tasksOf marks
 * each copy with its orderType, and driverOf and isOpen read that mark to pick the driver and the
 * limit that apply to this half.
 */
export const OrderStatus = { unconfirmed: 0, awaitingPickUp: 1, awaitingReturn: 2, done: 3, cancelled: 4 }
export const PICK_UP = 1
export const RETURN = 2

interface Note {
  id: number
  notesType: number
  noteOperUser: string
  noteOperTime: string
  noteRemark: string
}

export interface Order {
  id: number
  orderId: string
  status: number
  source: number
  isInsurance: number
  startTime: string
  endTime: string
  realStartTime: string
  realEndTime: string
  getAddressId: number
  getAddress: string
  returnAddressId: number
  returnAddress: string
  realGetAddress: string
  realReturnAddress: string
  carType: string
  carOrderModelGroup: string
  matchType: number
  carModelGroup: string
  realCarName: string
  carId: number | null
  carNumber: string
  matchGarageId: number | null
  /**
   * Drives the pick-up, as returnUserId drives the return. Null leaves that half without a driver.
   */
  userId: number | null
  nickName: string
  returnUserId: number | null
  returnNickName: string
  orderNotes: string
  onSiteNotes: string
  remarks: Note[]
  packageOut: string
  customerPackageOut: string
  /** What the customer chose ahead of the pick-up, by equipment id. */
  preselect: { equipmentId: number; quantity: number }[]
  customerName: string
  customerContact: string
  phone: string
  email: string
  flightNumber: string
  countryOfOrigin: string
  kakaoTalk: number
  packageFee: number
  oneWayFee: number
  pickupOtherFee: number
  dropoffOtherFee: number
  settlementMoney: number
  isResponsible: number | null
  cancelMoney: number
  createTime: string
}

/** An order as the lists show it: once for its pick-up and once for its return. */
export interface Task extends Order {
  orderType: number
  executeTime: string
}

/**
 * The copies are shallow: a new status on a task doesn't reach its order, but remarks and
 * preselect are the order's own arrays.
 */
export const tasksOf = (order: Order): Task[] => [
  { ...order, orderType: PICK_UP, executeTime: order.startTime },
  { ...order, orderType: RETURN, executeTime: order.endTime },
]

export const driverOf = (task: Task) => (task.orderType === PICK_UP ? task.userId : task.returnUserId)

/**
 * At status 2 the pick-up is closed (2 > 1) while the return is still open (2 <= 2). done and
 * cancelled lie above both limits.
 */
export const isOpen = ({ orderType, status }: Pick<Task, 'orderType' | 'status'>) =>
  status <= (orderType === PICK_UP ? OrderStatus.awaitingPickUp : OrderStatus.awaitingReturn)
