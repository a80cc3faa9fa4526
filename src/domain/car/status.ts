import { CarStatusEnum } from '@/domain/enums/carStatus'

export const CarStatus = {
  idle: 0,
  rented: 2,
  pending: 3,
  awaitingRepair: 4,
  ownUse: 8,
  /** A filter's value, never a car's. */
  all: 999,
} as const

/** The server's count of each status, in the order of `CarStatusEnum`: an entry's `extra` is its place here. */
const countFields = [
  'allNum',
  'rentNum',
  'freeNum',
  'todoNum',
  'repairedNum',
  'stopNum',
  'forsaleNum',
  'selfUseNum',
  'tobeNum',
] as const

export type CarStatusCounts = Partial<Record<(typeof countFields)[number], number | null>>

/** The entries of `CarStatusEnum`, each with its count as `num`, which is missing until the counts have arrived. */
export const withCounts = (entries: typeof CarStatusEnum.data, counts?: CarStatusCounts) =>
  entries.map((entry) => {
    const field = countFields[entry.extra]
    return { ...entry, num: counts && ((field && counts[field]) || 0) }
  })

/** The statuses that a car can be given, under their Chinese names. */
export const statusChoices = CarStatusEnum.data.filter(({ value }) => value !== CarStatus.all)

const standing: unknown[] = [CarStatus.idle, CarStatus.pending, CarStatus.awaitingRepair, CarStatus.ownUse]

/** Whether the time a car has spent in this status is time off the road. */
export const isStanding = (status: unknown) => standing.includes(status)
