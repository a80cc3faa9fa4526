import { dayAt } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { stores } from '../firm/places.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/** The car, its score, model year, mileage and seats. The other cars have no record yet. */
const surveys = [
  [1, 5, 2023, 18_400, 5],
  [2, 4, 2022, 42_150, 7],
  [6, 3, 2020, 76_900, 5],
] as const

export const conditions = defineFamily({
  name: 'condition',
  area: 'car',
  // The app lets whoever may create a car's record keep it up to date.
  access: { update: ['car:condition:create', 'car:condition:update'] },
  seed: (tenant) =>
    surveys.map(([carId, carScore, carYear, carKilometrage, passengerQuantity], index) => {
      const car = cars(tenant).require(carId)
      return {
        ...filedBy('driver', dayAt(index - 30, '10:00'), FormStatus.approved),
        carId,
        carNumber: car.carNumber,
        keyLocal: stores(tenant).require(car.carGarageId).storeName,
        carTyre: car.carTyre,
        carTyreSize: '195/65R15',
        cert: '',
        carScore,
        carYear,
        carKilometrage,
        passengerQuantity,
        carPhoto: [0, 1, 2, 3].map((side) => samplePhoto(tenant, 'car', side)),
        carInteriorPhoto: [samplePhoto(tenant, 'dashboard')],
        carNameplatePhoto: [],
        keyPhoto: [],
        carMultilingualNavigation: 1,
        carBluetooth: 1,
        carWd: index % 2,
        carReverseImage: 1,
        carHybrid: 0,
        carSpareTire: 0,
        remark: null,
      }
    }),
})
