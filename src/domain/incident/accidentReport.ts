/*
 * Turns a record of unknown shape into labelled rows for printing, with a few fields beside them.
 * Each value passes through `plain`, which lets no object or array into the output. Codes are then
 * replaced by their labels, and the pay details become one text with a line for each.
 */
import { withUnit } from '@/domain/format'
import { getPayTypeLabel } from '@/domain/handover/recordTexts'
import { isRecord, toArray, toRecord, toText } from '@/domain/values'
import { labelled, t, tr } from '@/locales'
import { insuranceItems, labelOf, payTypeItem } from './accident'

/**
 * The rows built here hold either `text` or `photos`, not both.
 */
export interface ReportRow {
  label: string
  text?: string
  photos?: string[]
  /** Receipts have to be legible, so fewer stand in a line. */
  isLarge?: boolean
}

/** The printable report of a record. That may have come in a link, so nothing in it is taken on trust. */
export function accidentReport(source: unknown) {
  const record = toRecord(source)
  // Null is an object to `typeof` as well, so it gives an empty text too.
  const plain = (value: unknown) => (typeof value === 'object' ? '' : toText(value))
  const text = (field: string) => plain(record[field])
  // An entry that is an object becomes an empty text and keeps its place in the list.
  const photos = (field: string) => toArray(record[field]).map(plain)
  // Entries that are no records are dropped here, before their fields are taken apart.
  const payLines = toArray(record.payDetails)
    .filter(isRecord)
    .map(({ payType, amount, currency }) =>
      labelled(getPayTypeLabel(plain(payType)), plain(amount) + plain(currency)),
    )

  // Rows stay in the list when their value is empty. For an insurance or payment code that no item
  // has, `labelOf` gives undefined, so the row has a label without a text; a missing code ends the
  // same way, since an empty text counts as 0 and the items start at 1.
  const rows: ReportRow[] = [
    { label: tr('事故发生日期（事故発生日）'), text: text('accidentTime') },
    { label: tr('事故订单号（事故指示番号）'), text: text('orderId') },
    { label: tr('驾驶人证件（ドライバーズ）'), photos: photos('driverPhoto') },
    { label: tr('事故车牌号'), text: text('carNumber') },
    { label: tr('车辆照片（車両の写真）'), photos: photos('vehiclePhoto') },
    { label: tr('发票明细'), photos: photos('feeInvoice'), isLarge: true },
    { label: tr('维修信息'), photos: photos('repairDetails') },
    { label: tr('事故发生地址（事故発生場所）'), text: text('accidentAddress') },
    { label: tr('事故经过简单描述（事故について簡単に説明します）'), text: text('accidentDescription') },
    { label: tr('保险类型（保険の種類）'), text: labelOf(insuranceItems(), text('insuranceType')) },
    { label: t('accident.pay_type'), text: labelOf(payTypeItem(), text('accidentPayType')) },
    { label: t('accident.pay_money'), text: withUnit(text('accidentMoney'), 'JPY') },
    { label: t('accident.proceeds'), text: payLines.join('\n') },
    { label: tr('收款凭证'), photos: photos('payPhoto'), isLarge: true },
    { label: t('common.remark'), text: text('remark') },
    { label: tr('事故登记人'), text: text('nickName') },
  ]
  return { orderId: text('orderId'), nickName: text('nickName'), createTime: text('createTime'), rows }
}
