/*
 * Builds a fleet whose details are all derived from the car's index, so that each seeding gives
 * the same mix of models, garages and statuses. Garages and insurers are read first because cars
 * copy their ids and names. The ETC cards are in turn built from the finished cars, which keeps
 * card numbers and garages in step.
 */
import { defineCollection } from '../core/collection.ts'
import { dayAt } from '../core/time.ts'
import { garages } from './places.ts'

export const carModels = [
  { carBrand: 'トヨタ', carName: 'ヤリス', carType: 'MXPH10', carModelGroup: 'コンパクト' },
  { carBrand: 'トヨタ', carName: 'アルファード', carType: 'AGH40W', carModelGroup: 'ミニバン' },
  { carBrand: 'ホンダ', carName: 'フィット', carType: 'GR3', carModelGroup: 'コンパクト' },
  { carBrand: 'トヨタ', carName: 'プリウス', carType: 'MXWH60', carModelGroup: 'セダン' },
  { carBrand: '日産', carName: 'セレナ', carType: 'GC28', carModelGroup: 'ミニバン' },
  { carBrand: 'マツダ', carName: 'CX-5', carType: 'KF2P', carModelGroup: 'SUV' },
  { carBrand: 'ホンダ', carName: 'N-BOX', carType: 'JF5', carModelGroup: '軽自動車' },
  { carBrand: 'トヨタ', carName: 'ハイエース', carType: 'TRH214W', carModelGroup: 'ワゴン' },
]

/** Our own, and one that lends us cars. */
export const carCompanies = ['VY Mivoland レンタカー', '東和オートリース']

export const insurers = defineCollection<{ id: number; companyName: string }>('insurers', () =>
  ['みなと損害保険', 'あおば海上火災', '北斗自動車共済'].map((companyName) => ({ companyName })),
)

/** The licence office of each garage, in the garages' order. */
const plateRegions = ['成田', '品川', '練馬', '和泉', '札幌']
/** The number after it, for the cars that are smaller than standard. */
const plateClasses: Record<string, number> = { 軽自動車: 580, コンパクト: 500 }
/**
 * Serials stay at four digits up to here: the last is 1234 + 30 * 283 = 9724. A 32nd car would get
 * 10007 and a malformed plate.
 */
const CAR_COUNT = 31
/** Cars 1 to 25 are idle or rented; the last few show the other statuses. */
const lastStatuses = [3, 4, 5, 8, 7, 6]
export const OUT_OF_SERVICE = 5

export interface Car {
  id: number
  carNumber: string
  carBrand: string
  carName: string
  carType: string
  carModelGroup: string
  companyName: string
  status: number
  isInsurance: number
  insuranceCompanyId: number | null
  insuranceCompanyName: string | null
  engineNumber: string
  engineUpdateTime: string | null
  carTyre: number | null
  carTyreUpdateTime: string | null
  etcNumber: string
  inspectionDay: string
  /**
   * Holds the garage's name, not its street address; `carGarageId` is the link to the garage row.
   */
  carAddress: string
  carNextAddress: string
  carGarageId: number
  rentDuration: number
  retentionTime: string
  outageTime: string | null
  createTime: string
  updateTime: string
}

/**
 * Wraps around the list: index 10 of the eight models gives the third. The list must not be empty,
 * since the cast would hide an undefined result.
 */
function pick<Item>(items: Item[], index: number): Item {
  return items[index % items.length] as Item
}

const etcNumber = (serial: number) => `8020-1100-4500-${1000 + serial}`

export const cars = defineCollection<Car>('cars', (tenant) => {
  const allGarages = garages(tenant).rows
  return Array.from({ length: CAR_COUNT }, (_, index) => {
    const model = pick(carModels, index)
    // Garages and `plateRegions` are both picked by the same index, so a plate fits its garage as
    // long as the two lists have equal length and order.
    const garage = pick(allGarages, index)
    const serial = String(1234 + index * 283)
    const plateClass = plateClasses[model.carModelGroup] ?? 300
    // Index 25 reads entry 0 and index 30 entry 5. Earlier cars hit a negative position, which is
    // undefined, and fall back to 2 for every third car and 0 for the rest.
    const status = lastStatuses[index - CAR_COUNT + lastStatuses.length] ?? (index % 3 === 1 ? 2 : 0)
    // Indexes 5, 12, 19 and 26 stay uninsured, so the null insurance fields occur in the data too.
    const insurer = index % 7 === 5 ? undefined : pick(insurers(tenant).rows, index)
    const lastChange = dayAt(-1 - (index % 5), '10:00')
    // `createTime` runs from day -700 to -100 and so stays before `updateTime`, which is at most
    // five days back. `outageTime` is filled just for the out-of-service status.
    return {
      ...model,
      carNumber: `${pick(plateRegions, index)} ${plateClass} わ ${serial.slice(0, 2)}-${serial.slice(2)}`,
      companyName: pick(carCompanies, index % 6 === 5 ? 1 : 0),
      status,
      isInsurance: insurer ? 1 : 0,
      insuranceCompanyId: insurer?.id ?? null,
      insuranceCompanyName: insurer?.companyName ?? null,
      engineNumber: `${model.carType}-${2_041_000 + index * 317}`,
      engineUpdateTime: null,
      carTyre: garage.garageName.startsWith('新千歳') ? 1 : 2,
      carTyreUpdateTime: dayAt(-40, '14:20'),
      etcNumber: etcNumber(index + 1),
      inspectionDay: dayAt(20 + index * 19),
      carAddress: garage.garageName,
      carNextAddress: garage.garageName,
      carGarageId: garage.id,
      rentDuration: 480 + index * 96,
      retentionTime: lastChange,
      outageTime: status === OUT_OF_SERVICE ? lastChange : null,
      createTime: dayAt(index * 20 - 700, '09:00'),
      updateTime: lastChange,
    }
  })
})

interface EtcCard {
  id: number
  etcNumber: string
  garageId: number
}

export const etcCards = defineCollection<EtcCard>('etcCards', (tenant) =>
  cars(tenant).rows.map((car) => ({ etcNumber: car.etcNumber, garageId: car.carGarageId })),
)
