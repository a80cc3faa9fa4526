/*
 * Builds the seeded pick-up records from short stories, one per order. toRecord joins each story
 * with its order, the car first handed over, the store and the equipment list, and derives the
 * discount and the photos from them. Car and card come through firstCarId, so a later change of
 * car does not alter what the pick-up shows.
 */
import type { NewRow, Tenant } from '../core/collection.ts'
import { dayAt } from '../core/time.ts'
import { samplePhoto, sampleSignature } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { equipment } from '../firm/equipment.ts'
import { stores } from '../firm/places.ts'
import { filedBy, FormStatus, type FormRow } from '../forms/family.ts'
import { orders } from '../orders/seed.ts'
import { firstCarId } from './changeSeed.ts'
import { accountOf, paidAs } from './common.ts'

/**
 * The order supplies driver, times and place, so a story holds only the status, the money and what
 * departs from the defaults.
 */
interface Story {
  order: number
  status: number
  /** Equipment id, quantity, days counted and the line's amount. */
  lines?: [number, number, number, number][]
  /** Amounts by pay type; what they leave of the lines was the discount. */
  paid?: Record<number, number>
  checkRemark?: string
  /**
   * Spread last in toRecord. Order 11 uses it to give a returnTime other than the order's endTime.
   */
  fields?: Partial<FormRow>
}

/** One pick-up for every order that is under way or done. */
const stories = (): Story[] => [
  { order: 17, status: FormStatus.settled, lines: [[3, 1, 1, 330]], paid: { 1: 330 } },
  { order: 16, status: FormStatus.approved, lines: [[5, 1, 6, 5280]], paid: { 3: 5000 } },
  { order: 14, status: FormStatus.approved, lines: [[1, 2, 6, 3300]], paid: { 1: 3300 } },
  { order: 15, status: FormStatus.approved },
  {
    order: 13,
    status: FormStatus.approved,
    lines: [
      [4, 1, 5, 11_000],
      [3, 1, 1, 330],
    ],
    paid: { 1: 6000, 2: 5330 },
  },
  {
    order: 7,
    status: FormStatus.reReview,
    lines: [[2, 2, 1, 2200]],
    paid: { 2: 2200 },
    checkRemark: '收款凭证看不清',
  },
  {
    order: 3,
    status: FormStatus.approved,
    lines: [
      [1, 1, 4, 2200],
      [3, 1, 1, 330],
    ],
    paid: { 1: 1030, 6: 1500 },
  },
  { order: 5, status: FormStatus.pending, lines: [[2, 1, 1, 1100]], paid: { 1: 1100 } },
  {
    order: 11,
    status: FormStatus.rejected,
    lines: [[5, 1, 3, 2640]],
    paid: { 1: 2640 },
    checkRemark: '客人已延长一天，请同步还车时间并补收费用。',
    fields: { returnTime: dayAt(1, '15:00') },
  },
]

function toRecord(tenant: Tenant, story: Story): NewRow<FormRow> {
  // Order 15 has neither lines nor payments: the defaults give it no details, a total and discount
  // of 0 and no receipt photo.
  const { status, lines = [], paid = {}, checkRemark, fields } = story
  const order = orders(tenant).require(story.order)
  // For order 13 this is car 26, although the order itself now holds the car it was changed to.
  const car = cars(tenant).require(firstCarId(order))
  // The total is what was paid, and the discount follows from it below: order 16 has a line of
  // 5280 and paid 5000, which leaves 280.
  const { payDetails, totalMoney } = paidAs(paid)
  // Equipment 3 stands for the ETC card here. Orders 17, 13 and 3 have such a line and so get the
  // car's card number and a card photo; the others get an empty number.
  const hasEtcCard = lines.some(([id]) => id === 3)
  // The remainder that sets oilGunColor varies by order: order 16 gives 1, while order 15 gives 0,
  // which is stored as null.
  return {
    ...filedBy(accountOf(order.userId), order.startTime, status, checkRemark),
    orderId: order.orderId,
    carId: car.id,
    carNumber: car.carNumber,
    pickUpTime: order.startTime,
    realPickUpTime: order.startTime,
    returnTime: order.endTime,
    pickUpLocation: stores(tenant).require(order.getAddressId).storeAddress,
    latitude: 35.772,
    longitude: 140.3929,
    documents: [samplePhoto(tenant, 'licence')],
    vehicle: order.onSiteNotes ? '轻微划痕 Minor scratches' : '完好 Intact',
    photo: [0, 1, 2, 3].map((side) => samplePhoto(tenant, 'car', side)),
    vehicleHarmPhoto: order.onSiteNotes ? [samplePhoto(tenant, 'damage')] : [],
    tireChassis: [],
    wholeCarGlass: 0,
    glassPhoto: [samplePhoto(tenant, 'car', 4)],
    etcNumber: hasEtcCard ? car.etcNumber : '',
    etcCardPhoto: hasEtcCard ? [samplePhoto(tenant, 'licence', 1)] : [],
    isFullOil: 1,
    oilPhoto: [samplePhoto(tenant, 'dashboard')],
    oilGunColor: order.id % 3 || null,
    pickUpDetails: lines.map(([projectType, num, rentDuration, amount]) => {
      // Name, valuation type and unit price come from the equipment list, but the line's amount is
      // taken from the story as it stands and is not worked out from them.
      const { equipmentName, valuationType, money } = equipment(tenant).require(projectType)
      return { equipmentName, projectType, num, valuationType, totalMoney: amount, money, rentDuration }
    }),
    discountMoney: lines.reduce((sum, line) => sum + line[3], 0) - totalMoney,
    totalMoney,
    payDetails,
    payPhoto: totalMoney > 0 ? [samplePhoto(tenant, 'receipt')] : [],
    sign: sampleSignature(tenant),
    ...fields,
  }
}

export const seedPickUps = (tenant: Tenant) => stories().map((story) => toRecord(tenant, story))
