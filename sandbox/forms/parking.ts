/*
 * Defines the parking forms and seeds one per filing, so that each status can be seen in the app.
 */
import { dayAt } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/** Oldest first: one record in every state, and a second that waits for review. */
const filings = () => [
  filedBy('driver2', dayAt(-12, '17:40'), FormStatus.reversed),
  filedBy('driver', dayAt(-9, '19:05'), FormStatus.settled),
  filedBy('driver3', dayAt(-5, '18:20'), FormStatus.approved),
  filedBy(
    'driver',
    dayAt(-3, '20:15'),
    FormStatus.rejected,
    '料金看板の写真が読めません。撮り直してください。',
  ),
  filedBy('driver2', dayAt(-2, '16:30'), FormStatus.reReview, '車内の写真を追加してください。'),
  filedBy('driver3', dayAt(-1, '12:10'), FormStatus.processing),
  filedBy('driver2', dayAt(-1, '21:00')),
  filedBy('driver', dayAt(-1, '21:45')),
]

/**
 * No hooks are given, so a parking form is stored and reviewed by the shared rules alone and moves
 * no money.
 */
export const parkings = defineFamily({
  name: 'parking',
  formType: 7,
  seed: (tenant) =>
    filings().map((filing, index) => {
      // The place in the list picks the car: the first filing goes to car 1, the eighth to car 8.
      // A filing added to the list needs a car with the next id.
      const { id: carId, carNumber } = cars(tenant).require(index + 1)
      // The parity of the index varies the samples: odd ones have a full tank and a remark, even
      // ones have 0 and null.
      return {
        ...filing,
        carId,
        carNumber,
        carWaiClear: 1,
        carNeiClear: 1,
        carIsFullOil: index % 2,
        clearPhoto: [samplePhoto(tenant, 'car', index), samplePhoto(tenant, 'dashboard', index)],
        parkingPhoto: [samplePhoto(tenant, 'receipt', index)],
        parkingAddress: '千葉県成田市古込1-1 成田国際空港 P2',
        latitude: 35.772,
        longitude: 140.3929,
        remark: index % 2 ? '3階 B-12' : null,
      }
    }),
})
