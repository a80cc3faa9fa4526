/*
 * Defines the maintenance forms, which hold routine repairs and accident repairs in one
 * collection. formTypeOf tells the two apart by fixBeforeTime, and the seed supplies three of the
 * first kind and one of the second.
 */
import { dayAt } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

const REPAIR = 10
const ACCIDENT_REPAIR = 14

/** The filing, the car, what was done and its cost. */
const jobs = () =>
  [
    [filedBy('driver', dayAt(-11, '16:00'), FormStatus.approved), 27, 'オイルとフィルターの交換', 8800],
    [filedBy('driver2', dayAt(-6, '14:40'), FormStatus.approved), 26, 'ブレーキパッド交換', 24_200],
    [filedBy('driver3', dayAt(-2, '10:15')), 28, 'バッテリー交換', 19_800],
  ] as const

export const repairs = defineFamily({
  name: 'maintenance',
  formType: REPAIR,
  // Accident repairs are filed under the same path; only they say when the work began.
  formTypeOf: (row) => (row.fixBeforeTime ? ACCIDENT_REPAIR : REPAIR),
  // The plate is read from the car itself, so the two cannot disagree. The mileage rises by 8450
  // with each job: 31200, 39650, 48100.
  seed(tenant) {
    const car = (carId: number) => ({ carId, carNumber: cars(tenant).require(carId).carNumber })
    const routine = jobs().map(([filing, carId, repairDetail, repairMoney], index) => ({
      ...filing,
      ...car(carId),
      maintenanceTime: filing.createTime,
      kilometrage: 31_200 + index * 8450,
      carRepairShop: '成田オートサービス',
      repairDetail,
      repairMoney,
      repairPhoto: [samplePhoto(tenant, 'receipt', index)],
      isTaking: 1,
    }))
    // Having fixBeforeTime makes this one form type 14; the routine jobs lack it and stay 10.
    const afterAccident = {
      ...filedBy('driver', dayAt(-1, '16:45')),
      ...car(13),
      fixBeforeTime: dayAt(-1, '09:00'),
      fixBeforePhoto: [samplePhoto(tenant, 'damage')],
      fixAfterTime: dayAt(-1, '16:30'),
      fixAfterPhoto: [samplePhoto(tenant, 'car')],
    }
    // The newest record goes last, as the list page reverses the stored order.
    return [...routine, afterAccident]
  },
})
