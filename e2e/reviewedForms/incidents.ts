/*
 * Describes four kinds of incident record, each by the steps that fill its form, the body those
 * steps must post and one later edit. The query that opens a form and the ids expected in the body
 * come from the same order, so they agree.
 */
import type { App } from '../support/app.ts'
import { addPhotos, answer, input, picker, tick } from '../support/formSteps.ts'
import { answerDialog, dialog } from '../support/screen.ts'
import type { ReviewedForm } from './reviewedForm.ts'
import { aTime, ofOrder, operator, order, photoIn } from './values.ts'

const car = { car_id: order.car_id, car_number: order.car_number }
const ofCar = { id: null, carId: ofOrder.carId, carNumber: ofOrder.carNumber }

/**
 * Confirms the dialog without choosing, so the time posted is whatever the picker preselects and
 * can only be matched by its shape. The wait keeps the next step from meeting a dialog that is
 * still closing.
 */
async function pickNow(app: App, label: string) {
  await picker(app, label).click()
  await answerDialog(app, '确认')
  await dialog(app).waitFor({ state: 'hidden' })
}

/** All that an accident report asks for, short of how it was paid. */
export async function describeAccident(app: App, amount: string) {
  await pickNow(app, '事故发生日期')
  // Answers are posted as codes: in `accident.created`, 双方事故 becomes accidentType 2, 公司NOC保险
  // insuranceType 4 and 预付款 accidentPayType 2.
  await answer(app, '事故类型', '双方事故')
  await input(app, '事故发生地址').fill('成田市三里塚')
  await input(app, '事故经过简单描述').fill('駐車場で接触')
  await answer(app, '保险类型', '公司NOC保险')
  await answer(app, '事故付款', '预付款')
  await input(app, '付款金额').fill(amount)
}

const accident: ReviewedForm = {
  kind: 'accident',
  collection: 'order-accident',
  query: order,
  // Ticking a single way to pay puts the whole sum on it: 20000 gives one entry in `payDetails`
  // with '20000', while `cashMoney`, `qrMoney` and `ipadMoney` stay null.
  async fill(app) {
    await describeAccident(app, '20000')
    await tick(app, '客户欠款')
  },
  created: {
    ...ofOrder,
    nickName: operator.nickName,
    accidentType: 2,
    isChangeCar: null,
    changeCarId: null,
    changeCarNumber: null,
    accidentTime: aTime,
    driverPhoto: [],
    accidentAddress: '成田市三里塚',
    vehiclePhoto: [],
    inspectionCertPhoto: [],
    needJianJiShu: false,
    jianJiShuPhoto: [],
    accidentDescription: '駐車場で接触',
    insuranceType: 4,
    accidentPayType: 2,
    accidentMoney: '20000',
    cashMoney: null,
    qrMoney: null,
    ipadMoney: null,
    remark: null,
    pdfUrl: null,
    feeInvoice: [],
    payPhoto: [],
    repairDetails: [],
    payDetails: [{ label: '客户欠款', payType: 6, amount: '20000', currency: 'JPY' }],
  },
  shown: ['双方事故', '公司NOC保险', '客户欠款：20000JPY', '对客结束'],
  edit: (app) => input(app, '付款金额').fill('25000'),
  edited: { accidentMoney: '25000', payDetails: [{ payType: 6, amount: '25000' }], bizStage: 2 },
}

const accidentRepair: ReviewedForm = {
  kind: 'accMaintenance',
  collection: 'maintenance',
  query: car,
  async fill(app) {
    await addPhotos(app, '修理前照片')
    await pickNow(app, '修理时间')
    await addPhotos(app, '修理完成照片')
    await pickNow(app, '修理完成时间')
  },
  created: {
    ...ofCar,
    ...operator,
    fixBeforePhoto: photoIn('fine'),
    fixBeforeTime: aTime,
    fixAfterPhoto: photoIn('fine'),
    fixAfterTime: aTime,
  },
  shown: ['修理完成时间'],
  // Adds to the photos already there, so the edit sends two: the one from creation and the new
  // one.
  edit: (app) => addPhotos(app, '修理完成照片'),
  edited: { fixAfterPhoto: [...photoIn('fine'), ...photoIn('fine')] },
}

export const ticket: ReviewedForm = {
  kind: 'fine',
  collection: 'order-fine',
  query: order,
  // No step picks a time, yet `fineTime` is expected, so the page has to supply it. Fields left
  // untouched go out as null.
  async fill(app) {
    await input(app, '金额').fill('15000')
    await addPhotos(app, '罚单')
  },
  created: {
    ...ofOrder,
    remark: null,
    fineTime: aTime,
    fineMoney: '15000',
    finePhoto: photoIn('fine'),
    fineLocation: null,
    latitude: null,
    longitude: null,
  },
  shown: [order.order_id, '15000JPY'],
  edit: (app) => input(app, '备注').fill('駐車違反'),
  edited: { remark: '駐車違反', orderId: order.order_id },
}

const repair: ReviewedForm = {
  kind: 'maintenance',
  collection: 'maintenance',
  query: car,
  async fill(app) {
    await input(app, '主な付属品の修理内容・交換').fill('オイル交換')
    await addPhotos(app, '修理バウチャー')
    await input(app, '修理費用').fill('8800')
    await answer(app, '引き続き注文を受け取れるかどうか', 'NO')
  },
  created: {
    ...ofCar,
    maintenanceTime: aTime,
    kilometrage: null,
    carRepairShop: null,
    repairDetail: 'オイル交換',
    repairPhoto: photoIn('maintenance'),
    repairMoney: '8800',
    isTaking: 0,
    remark: null,
  },
  shown: ['オイル交換', '8800 JPY'],
  // Fills a field that was null at creation; the photo and the answer NO, posted as 0, must be
  // sent again unchanged.
  edit: (app) => input(app, '修理事務所').fill('成田オート'),
  edited: { carRepairShop: '成田オート', repairPhoto: photoIn('maintenance'), isTaking: 0 },
}

export const incidentForms = [accident, accidentRepair, ticket, repair]
