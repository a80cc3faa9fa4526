/*
 * Defines the vehicle inspection forms and seeds five rounds, two of them with a failed item.
 */
import { dayAt, earlierToday } from '../core/time.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/**
 * The list runs over a line break, so it is split at any run of whitespace. Each name becomes a
 * field of the record.
 */
const items =
  `engineOil brakeFluid coolant wiperWater carLight tire brake airConditioning airConditioningFilter
  interiorOdor wiperRubber transmissionOil belt battery`.split(/\s+/)

/** The filing, the car and, when an item failed, that item and what is to be seen to. */
const rounds = () =>
  [
    [filedBy('driver3', dayAt(-14, '08:30'), FormStatus.approved), 21],
    [filedBy('driver2', dayAt(-7, '08:45'), FormStatus.approved), 26, 'brake', 'ブレーキから異音'],
    [filedBy('driver', dayAt(-3, '08:10')), 23],
    [filedBy('driver3', dayAt(-1, '08:25')), 24, 'tire', '左後輪の空気圧が低い'],
    [filedBy('driver2', earlierToday(190)), 25],
  ] as const

export const inspections = defineFamily({
  name: 'inspection',
  formType: 5,
  // An item is 1 when it passed and 0 when it failed. Car 26 gets brake 0, the other items 1 and
  // needArtificial 1; a round with no failed item leaves failedItem undefined, so every item is 1
  // and labourInspection falls back to null.
  seed: (tenant) =>
    rounds().map(([filing, carId, failedItem, labourInspection = null]) => ({
      ...filing,
      carId,
      carNumber: cars(tenant).require(carId).carNumber,
      ...Object.fromEntries(items.map((item) => [item, item === failedItem ? 0 : 1])),
      needArtificial: labourInspection ? 1 : 0,
      labourInspection,
      needPause: 0,
    })),
})
