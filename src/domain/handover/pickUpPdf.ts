import { imageRow, textRow, titleRow, type PdfRow } from '@/domain/pdf/row'
import { toNumber } from '@/domain/values'
import { tr } from '@/locales'
import { getPickUpTimes, type OrderTimes } from './pickUpTimes'
import { getEquipmentLine, getOilGunLabel, getPayLine } from './recordTexts'
import type { PickUpForm } from './types'

const equipmentNotice = () =>
  tr('尊敬的客户您好，附加设备租金请在 取车时 支付。您在平台的订单 ') +
  tr('只是进行了预订并未付款，请检查。Dear customers, please pay  ') +
  'for additional equipment rental at the time of pick‑up. \n' +
  'Please check that your order on the platform was only made and not paid.'

/**
 * The table of a pick-up's PDF. It holds the addresses of the customer's documents: never log it.
 * @public
 */
export function buildPickUpPdfRows(record: PickUpForm, order: OrderTimes | null): PdfRow[] {
  const times = getPickUpTimes(record, order)
  const payLines = record.payDetails.map((entry) => getPayLine({ ...entry, currency: 'JPY' }))
  return [
    titleRow(tr('订单详情 Order details')),
    textRow(tr('订单号'), record.orderId),
    textRow(tr('订单取车时间 Order pick‑up time'), times.booked),
    textRow(tr('实际取车时间 Actual pick‑up time'), times.actual),
    textRow(tr('还车时间'), times.billingReturn),
    ...(times.latestReturn
      ? [textRow(tr('订单最新还车时间 Latest order drop‑off time'), times.latestReturn)]
      : []),

    titleRow(tr('手续办理 Handling procedures')),
    imageRow(tr('证件上传 Documents'), record.documents),
    textRow(tr('车辆现况 Vehicle status'), record.vehicle),
    imageRow(tr('车辆照片'), record.photo),
    textRow(tr('全车玻璃情况'), toNumber(record.wholeCarGlass) ? tr('有伤') : tr('完好')),
    imageRow(tr('玻璃图片'), record.glassPhoto),
    imageRow(tr('车伤照片 Photo of car injury'), record.vehicleHarmPhoto),
    imageRow(tr('底盘轮胎照片'), record.tireChassis),
    textRow(tr('ETC卡号 ETC number'), record.etcNumber),
    imageRow(tr('ETC卡照片 ETC card photo'), record.etcCardPhoto),
    textRow(tr('是否满油 Full of oil'), toNumber(record.isFullOil) ? 'YES' : 'NO'),
    imageRow(tr('油表照片'), record.oilPhoto),
    textRow(tr('油枪颜色 The color of the refueling'), getOilGunLabel(record.oilGunColor)),

    titleRow(tr('附加项目选择 Additional project selection')),
    textRow(tr('附加设备注意事项 Precautions'), equipmentNotice()),
    textRow(tr('附加项目选购 Additional item'), record.pickUpDetails.map(getEquipmentLine).join('\n')),

    titleRow(tr('金额及收款方式 Amount and payment method')),
    textRow(tr('附加项目总金额'), `${record.totalMoney ?? 0}JPY`),
    textRow(tr('收款方式 Payout Methods'), payLines.join('\n')),
  ]
}
