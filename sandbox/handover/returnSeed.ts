/*
 * Builds the seeded return records from short stories, one per order. toRecord turns the fees into
 * detail lines, adds fuel and ETC charges, and takes whatever the payments leave open as the
 * discount. Times, place and the account of the returning driver come from the order, and
 * firstCarId supplies the car whose ETC card was used.
 */
import type { NewRow, Tenant } from '../core/collection.ts'
import { samplePhoto } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { stores } from '../firm/places.ts'
import { filedBy, FormStatus, type FormRow } from '../forms/family.ts'
import { orders } from '../orders/seed.ts'
import { firstCarId } from './changeSeed.ts'
import { accountOf, paidAs, sumOf } from './common.ts'

/**
 * The position is the project type, so the order of these labels must stay: type 0 is the rent
 * label and type 3 the accident one.
 */
const feeLabels = ['租金类', '代缴类', '附加设备类', '事故类', '保险类', '回收欠款']

/**
 * Holds no times, as toRecord reads those from the order; the stories can therefore be a plain
 * constant.
 */
interface Story {
  order: number
  status: number
  /** Project type, text and amount. */
  fees?: [number, string, number][]
  /**
   * An amount above 0 also makes the record say that the tank was not full.
   */
  fuelCosts?: number
  /**
   * Without an amount the record gets neither a card number nor a card photo.
   */
  etcMoney?: number
  /** Amounts by pay type; what they leave of the charges was the discount. */
  paid?: Record<number, number>
  checkRemark?: string
}

/** One return for every order that is done. */
const stories: Story[] = [
  { order: 17, status: FormStatus.settled, etcMoney: 2860, paid: { 1: 2860 } },
  {
    order: 16,
    status: FormStatus.reReview,
    fuelCosts: 2400,
    paid: { 3: 2400 },
    checkRemark: '油表照片不清楚',
  },
  {
    order: 15,
    status: FormStatus.rejected,
    fees: [[0, '超时 2 小时', 2200]],
    paid: { 1: 2200 },
    checkRemark: '客人使用了 ETC，请补录卡号和精算金额。',
  },
  {
    order: 14,
    status: FormStatus.pending,
    fees: [[3, '前保险杠划伤', 20_000]],
    paid: { 3: 15_000, 6: 5000 },
  },
  {
    order: 13,
    status: FormStatus.approved,
    fees: [
      [0, '超时 45 分钟', 1100],
      [5, '换车时的欠款', 2200],
    ],
    fuelCosts: 3200,
    etcMoney: 4680,
    paid: { 1: 6000, 2: 5000 },
  },
]

function toRecord(tenant: Tenant, story: Story): NewRow<FormRow> {
  const { status, fees = [], fuelCosts = 0, etcMoney = 0, paid = {}, checkRemark } = story
  const order = orders(tenant).require(story.order)
  const returnDetails = fees.map(([projectType, projectContent, projectMoney]) => {
    return { label: feeLabels[projectType], projectType, projectContent, projectMoney }
  })
  // Covers the fee lines only. For order 13 it is 1100 + 2200 = 3300; with 3200 for fuel and 4680
  // for ETC the charges are 11,180, and the 11,000 paid leaves a discount of 180.
  const addProjectMoney = sumOf(returnDetails, 'projectMoney')
  // Spread into the record below, where it supplies both payDetails and totalMoney.
  const payment = paidAs(paid)
  // A fee of type 3 marks the car as damaged, which changes the vehicle text and adds an injury
  // photo. Only order 14 has one.
  const isDamaged = fees.some(([projectType]) => projectType === 3)
  // The car is the one the order holds now, while the card number is that of the first car. For
  // order 13 these are two different cars.
  return {
    ...filedBy(accountOf(order.returnUserId), order.realEndTime, status, checkRemark),
    ...payment,
    orderId: order.orderId,
    carId: order.carId,
    carNumber: order.carNumber,
    pickUpTime: order.realStartTime,
    returnTime: order.realEndTime,
    realReturnTime: order.realEndTime,
    returnLocation: stores(tenant).require(order.returnAddressId).storeAddress,
    latitude: 35.772,
    longitude: 140.3929,
    vehicle: isDamaged ? '有伤 injuries' : '完好 Intact',
    photo: [0, 1, 2, 3].map((side) => samplePhoto(tenant, 'car', side)),
    vehicleInjuryPhoto: isDamaged ? [samplePhoto(tenant, 'damage')] : [],
    tireChassis: [],
    wholeCarGlass: 0,
    glassPhoto: [samplePhoto(tenant, 'car', 4)],
    isFullOil: fuelCosts > 0 ? 0 : 1,
    oilPhoto: [samplePhoto(tenant, 'dashboard', 1)],
    carKey: samplePhoto(tenant, 'dashboard', 2),
    // No change of car has swapped the card of these.
    etcNumber: etcMoney > 0 ? cars(tenant).require(firstCarId(order)).etcNumber : null,
    etcCardPhoto: etcMoney > 0 ? [samplePhoto(tenant, 'licence', 1)] : [],
    returnDetails,
    addProjectMoney,
    fuelCosts,
    etcMoney,
    discountMoney: addProjectMoney + fuelCosts + etcMoney - payment.totalMoney,
    payPhoto: [samplePhoto(tenant, 'receipt', 1)],
    remark: null,
  }
}

export const seedReturns = (tenant: Tenant) => stories.map((story) => toRecord(tenant, story))
