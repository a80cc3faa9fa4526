/*
 * Builds the sample commissions, reimbursements, accidents and fines that hang on seeded orders.
 * Each record is spread together from about, which ties it to an order and its car, then filedBy
 * for who filed it and when, then its own fields. The orders have to be there first: about looks
 * them up by id, so 13, 14 and 16 must exist for the tenant. Times are given relative to today,
 * not as fixed dates.
 */
import type { Tenant } from '../core/collection.ts'
import { dayAt, earlierToday } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { filedBy, FormStatus } from '../forms/family.ts'
import { orders } from './seed.ts'

// Order 13 has one record of each kind and order 14 a commission. Order 16's were all filed today.

function about(tenant: Tenant, id: number) {
  // Copied once, so a car swapped on the order later does not show up in the record.
  const { orderId, carId, carNumber } = orders(tenant).require(id)
  return { orderId, carId, carNumber }
}

/**
 * The records of earlier days are approved; today's passes no status and leaves that to filedBy.
 */
export const seedCommissions = (tenant: Tenant) => [
  {
    ...about(tenant, 14),
    ...filedBy('driver', dayAt(-9, '15:10'), FormStatus.approved),
    type: '1',
    commissionType: ['1'],
    commissionMoney: 1500,
    commissionPhoto: [],
  },
  {
    ...about(tenant, 13),
    ...filedBy('driver', dayAt(-2, '17:40'), FormStatus.approved),
    type: '2',
    commissionType: ['2', '4', '8'],
    commissionMoney: 3000,
    commissionPhoto: [samplePhoto(tenant, 'receipt')],
    remark: '客人晚到 45 分钟',
  },
  {
    ...about(tenant, 16),
    ...filedBy('driver3', earlierToday(75)),
    type: '2',
    commissionType: ['2'],
    commissionMoney: 1000,
    commissionPhoto: [],
  },
]

/**
 * sumMoney is written by hand and has to match its parts: 4200 for oil and 800 for parking make
 * 5000.
 */
export const seedReimbursements = (tenant: Tenant) => [
  {
    ...about(tenant, 13),
    ...filedBy('driver', dayAt(-2, '18:05')),
    type: '2',
    oilMoney: 4200,
    oilPhoto: [samplePhoto(tenant, 'receipt', 1)],
    parkingMoney: 800,
    parkingPhoto: [samplePhoto(tenant, 'receipt', 2)],
    sumMoney: 5000,
  },
  {
    ...about(tenant, 16),
    ...filedBy('driver3', earlierToday(80)),
    type: '2',
    parkingMoney: 1500,
    parkingPhoto: [samplePhoto(tenant, 'receipt', 4)],
    sumMoney: 1500,
  },
]

/**
 * accidentMoney equals the amount in payDetails, 20,000 in the first record and 33,000 in the
 * second, so change both together.
 */
export const seedAccidents = (tenant: Tenant) => [
  {
    ...about(tenant, 13),
    ...filedBy('driver', dayAt(-2, '17:15'), FormStatus.processing),
    accidentType: 1,
    accidentTime: dayAt(-3, '14:20'),
    accidentAddress: '神奈川県足柄下郡箱根町元箱根 6-18',
    accidentDescription: '倒车时碰到停车场立柱，后保险杠左侧有擦痕。',
    driverPhoto: [samplePhoto(tenant, 'licence')],
    vehiclePhoto: [
      samplePhoto(tenant, 'car'),
      samplePhoto(tenant, 'damage'),
      samplePhoto(tenant, 'damage', 1),
    ],
    insuranceType: 1,
    accidentPayType: 1,
    accidentMoney: 20_000,
    qrMoney: 20_000,
    payDetails: [{ label: 'QR', payType: 2, amount: 20_000, currency: 'JPY' }],
    payPhoto: [samplePhoto(tenant, 'receipt', 1)],
    needJianJiShu: true,
    inspectionCertPhoto: [samplePhoto(tenant, 'licence', 1)],
    bizStage: 1,
  },
  {
    ...about(tenant, 16),
    ...filedBy('driver3', earlierToday(110)),
    accidentType: 1,
    accidentTime: dayAt(-9, '18:10'),
    accidentAddress: '千葉県成田市ウイング土屋 24',
    accidentDescription: '左前轮毂蹭到路缘石，修理厂报价后客人已刷卡。',
    driverPhoto: [samplePhoto(tenant, 'licence')],
    vehiclePhoto: [samplePhoto(tenant, 'damage', 2)],
    insuranceType: 1,
    accidentPayType: 1,
    accidentMoney: 33_000,
    payDetails: [{ label: 'POS机', payType: 3, amount: 33_000, currency: 'JPY' }],
    payPhoto: [samplePhoto(tenant, 'receipt', 2)],
    bizStage: 2,
  },
]

/**
 * The fourth argument of filedBy goes with the rejected status and carries the reason.
 */
export const seedFines = (tenant: Tenant) => [
  {
    ...about(tenant, 13),
    ...filedBy('driver', dayAt(-1, '10:30'), FormStatus.rejected, '罚单照片不清楚，请重新拍摄'),
    fineTime: dayAt(-1, '10:30'),
    fineMoney: 15_000,
    finePhoto: [samplePhoto(tenant, 'receipt', 3)],
  },
  {
    ...about(tenant, 16),
    ...filedBy('driver3', earlierToday(25)),
    fineTime: dayAt(-11, '13:45'),
    fineMoney: 18_000,
    finePhoto: [samplePhoto(tenant, 'receipt', 1)],
  },
]
