import { isBlank, toNumber, toRecord } from '@/domain/values'
import { OrderStatus, TaskType, type RentalOrder } from './record'

/** The counters that come with the task list. */
export interface OrderStatistics {
  allNum: number
  getNum: number
  returnNum: number
  waitGetCarNum: number
  waitGetReturnNum: number
  todayGetNum: number | null
  todayReturnNum: number | null
  finishGetCarNum: number | null
  finishReturnCarNum: number | null
  cancelNum: number | null
}

/** Codes sometimes arrive as text; whatever does not read as a number is left alone. */
export const readCode = <Value>(value: Value) =>
  isBlank(value) || !Number.isFinite(Number(value)) ? value : Number(value)

function guessTaskType(status: unknown, orderQuType: unknown) {
  const asked = Number(orderQuType)
  if (asked === TaskType.pickUp || asked === TaskType.return) return asked
  return status === OrderStatus.awaitingReturn || status === OrderStatus.done
    ? TaskType.return
    : TaskType.pickUp
}

/** Gives an order numeric codes, a task type and a task time. `orderQuType` is what its list was asked for. */
export function normalizeOrder(sent: object, orderQuType?: number | null): RentalOrder {
  const row: Record<string, unknown> = { ...sent }
  for (const code of ['orderType', 'status', 'source', 'isInsurance']) {
    if (code in row) row[code] = readCode(row[code])
  }
  if (isBlank(row.orderType)) row.orderType = guessTaskType(row.status, orderQuType)

  const pickUpTime = row.realStartTime || row.startTime
  const returnTime = row.realEndTime || row.endTime
  row.executeTime ||=
    (row.orderType === TaskType.return ? returnTime || pickUpTime : pickUpTime || returnTime) || ''
  return row as unknown as RentalOrder
}

export function normalizeStatistics(sent: unknown, total: number): OrderStatistics {
  const block = toRecord(sent)
  const getNum = toNumber(block.getNum)
  const returnNum = toNumber(block.returnNum)
  const allNum = Number(block.allNum ?? 0)
  return {
    todayGetNum: 0,
    todayReturnNum: 0,
    finishGetCarNum: 0,
    finishReturnCarNum: 0,
    cancelNum: 0,
    ...block,
    getNum,
    returnNum,
    waitGetCarNum: toNumber(block.waitGetCarNum),
    waitGetReturnNum: toNumber(block.waitGetReturnNum),
    allNum: getNum + returnNum || (Number.isFinite(allNum) ? allNum : total),
  }
}
