/*
 * Builds the seeded change-of-car records from a short list of stories, each tied to a seeded
 * order. The order already holds the new car, so a story has to name the old one. toRecord looks
 * up both cars, works out the money and lays the story's own fields over the defaults. firstCarId
 * reads the same stories to tell the other handover seeds which car an order began with, so a
 * changed story shows in their records too.
 */
import type { NewRow, Tenant } from '../core/collection.ts'
import { dayAt, earlierToday } from '../core/time.ts'
import { samplePhoto, sampleSignature } from '../files/samples.ts'
import { cars } from '../firm/cars.ts'
import { filedBy, FormStatus, type FormRow } from '../forms/family.ts'
import type { Order } from '../orders/order.ts'
import { orders } from '../orders/seed.ts'
import { accountOf, paidAs } from './common.ts'

/**
 * One change of car in short form; toRecord fills in whatever is left out.
 */
interface Story {
  order: number
  /** The car that was given back; the order holds the new one. */
  oldCar: number
  time: string
  status: number
  /** What was owed on the old ETC card; without it the card was not swapped. */
  etcMoney?: number
  /** Amounts by pay type; what the card leaves of them paid for the add-on. */
  paid?: Record<number, number>
  checkRemark?: string
  /**
   * Spread last in toRecord, so these replace defaults there, such as the null changeTypeName, the
   * sign and the oilGunColor of 1.
   */
  fields: Partial<FormRow>
}

/**
 * A function rather than a constant, so the times are worked out anew at each call.
 */
const stories = (): Story[] => [
  {
    order: 13,
    oldCar: 26,
    time: dayAt(-4, '11:40'),
    status: FormStatus.approved,
    paid: { 6: 2200 },
    fields: { changeType: 2, projectContent: '车型升级差价' },
  },
  {
    order: 7,
    oldCar: 28,
    time: dayAt(-2, '11:40'),
    status: FormStatus.rejected,
    checkRemark: '请补充原车的油表照片。',
    fields: { changeType: 99, changeTypeName: '车检到期', oilPhoto: [], oilGunColor: null, sign: null },
  },
  {
    order: 5,
    oldCar: 27,
    time: earlierToday(160),
    status: FormStatus.pending,
    etcMoney: 1840,
    paid: { 1: 2000, 6: 3140 },
    fields: { changeType: 1, projectContent: '道路救援费', remark: '发动机警告灯亮，已安排拖车。' },
  },
]

/** The car that the customer drove away in, which a change of car has since taken back. */
export const firstCarId = ({ id, carId }: Order) =>
  stories().find(({ order }) => order === id)?.oldCar ?? carId

function toRecord(tenant: Tenant, story: Story): NewRow<FormRow> {
  const { time: changeTime, status, etcMoney = 0, paid = {}, checkRemark, fields } = story
  const order = orders(tenant).require(story.order)
  const oldCar = cars(tenant).require(story.oldCar)
  // The new car is read from the order and not from the story, so the two cannot disagree. Both
  // lookups use require because the record needs the id and number of each car.
  const newCar = cars(tenant).require(order.carId)
  const payment = paidAs(paid)
  // For order 5 the payments are 2000 + 3140 = 5140; less 1840 for the old card, 3300 is left for
  // the add-on, so isAddProject becomes 1. Order 7 has no payments and gets 0 for both.
  const addProjectMoney = payment.totalMoney - etcMoney
  // Decides all four card fields together: the numbers and photos of the old and new card are
  // either filled in or left null and empty.
  const isSwapped = etcMoney > 0
  return {
    ...filedBy(accountOf(order.userId), changeTime, status, checkRemark),
    ...payment,
    orderId: order.orderId,
    changeTypeName: null,
    changeTime,
    carId: oldCar.id,
    carNumber: oldCar.carNumber,
    carPhoto: [0, 1].map((side) => samplePhoto(tenant, 'car', side)),
    oilPhoto: [samplePhoto(tenant, 'dashboard', 1)],
    carKey: samplePhoto(tenant, 'dashboard', 2),
    changeCarId: newCar.id,
    changeCarNumber: newCar.carNumber,
    changeCarPhoto: [2, 3].map((side) => samplePhoto(tenant, 'car', side)),
    changeOilPhoto: [samplePhoto(tenant, 'dashboard')],
    tireChassis: [],
    etcNumber: isSwapped ? oldCar.etcNumber : null,
    etcMoney,
    etcCardPhoto: isSwapped ? [samplePhoto(tenant, 'licence', 1)] : [],
    changeEtcNumber: isSwapped ? newCar.etcNumber : null,
    changeEtcCardPhoto: isSwapped ? [samplePhoto(tenant, 'licence', 2)] : [],
    oilGunColor: 1,
    isAddProject: addProjectMoney > 0 ? 1 : 0,
    projectContent: null,
    addProjectMoney,
    payPhoto: paid[1] ? [samplePhoto(tenant, 'receipt', 2)] : [],
    sign: sampleSignature(tenant),
    remark: null,
    ...fields,
  }
}

export const seedChanges = (tenant: Tenant) => stories().map((story) => toRecord(tenant, story))
