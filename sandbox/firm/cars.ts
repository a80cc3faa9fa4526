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

export const carCompanies = ['Mivoland レンタカー', '東和オートリース']

/** The licence office of each garage, in the garages' order. */
const plateRegions = ['成田', '品川', '練馬', '和泉', '札幌']
/** The number after it, for the cars that are smaller than standard. */
const plateClasses: Record<string, number> = { 軽自動車: 580, コンパクト: 500 }
const CARS_PER_GARAGE = 6
/** Cars 1 to 25 are idle or rented; the last few show the other statuses. */
const lastStatuses = [3, 4, 5, 8, 7]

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
  engineNumber: string
  carTyre: number
  etcNumber: string
  inspectionDay: string
  carAddress: string
  carNextAddress: string
  carGarageId: number
  rentDuration: number
  retentionTime: string
  updateTime: string
}

function pick<Item>(items: Item[], index: number): Item {
  return items[index % items.length] as Item
}

const etcNumber = (serial: number) => `8020-1100-4500-${1000 + serial}`

export const cars = defineCollection<Car>('cars', (tenant) => {
  const allGarages = garages(tenant).rows
  const count = allGarages.length * CARS_PER_GARAGE
  return Array.from({ length: count }, (_, index) => {
    const model = pick(carModels, index)
    const garage = pick(allGarages, index)
    const serial = String(1234 + index * 283)
    const plateClass = plateClasses[model.carModelGroup] ?? 300
    return {
      ...model,
      carNumber: `${pick(plateRegions, index)} ${plateClass} わ ${serial.slice(0, 2)}-${serial.slice(2)}`,
      companyName: pick(carCompanies, index % 6 === 5 ? 1 : 0),
      status: lastStatuses[index - count + lastStatuses.length] ?? (index % 3 === 1 ? 2 : 0),
      isInsurance: 1,
      engineNumber: `${model.carType}-${2_041_000 + index * 317}`,
      carTyre: garage.garageName.startsWith('新千歳') ? 1 : 2,
      etcNumber: etcNumber(index + 1),
      inspectionDay: dayAt(20 + index * 19),
      carAddress: garage.garageName,
      carNextAddress: garage.garageName,
      carGarageId: garage.id,
      rentDuration: 480 + index * 96,
      retentionTime: dayAt(-1 - (index % 5), '10:00'),
      updateTime: dayAt(-1 - (index % 5), '10:00'),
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
