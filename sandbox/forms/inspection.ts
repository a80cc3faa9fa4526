import { dayAt, earlierToday } from '../core/time.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/** The filing, the car, and what is to be seen to. */
const rounds = () =>
  [
    [filedBy('driver3', dayAt(-14, '08:30'), FormStatus.approved), 21, null],
    [filedBy('driver2', dayAt(-7, '08:45'), FormStatus.approved), 26, 'ブレーキから異音'],
    [filedBy('driver', dayAt(-3, '08:10')), 23, null],
    [filedBy('driver3', dayAt(-1, '08:25')), 24, '左後輪の空気圧が低い'],
    [filedBy('driver2', earlierToday(190)), 25, null],
  ] as const

export const inspections = defineFamily({
  name: 'inspection',
  formType: 5,
  seed: (tenant) =>
    rounds().map(([filing, carId, labourInspection]) => ({
      ...filing,
      carId,
      carNumber: cars(tenant).require(carId).carNumber,
      needArtificial: labourInspection ? 1 : 0,
      labourInspection,
      needPause: 0,
    })),
})
