import { getLocale, t, tr } from '@/locales'

/** What is filed under these labels, or by that button, is money or a damage, so they have to be understood. */
const meanings: Record<string, () => string> = {
  POS机: () => tr('信用卡'),
  微信: () => tr('微信'),
  支付宝: () => tr('支付宝'),
  客户欠款: () => t('payment.unpaid'),
  韩国账号: () => tr('韩国账号'),
  租金类: () => tr('租金类'),
  代缴类: () => tr('代缴类'),
  附加设备类: () => tr('附加设备'),
  事故类: () => tr('事故'),
  保险类: () => tr('保险类'),
  回收欠款: () => tr('回收欠款'),
  完好: () => tr('完好'),
  有伤: () => tr('有伤'),
  是否需要ETC卡: () => tr('是否需要ETC卡'),
  ETC卡更换信息: () => tr('ETC卡更换信息'),
  是否更换ETC卡: () => tr('是否更换ETC卡'),
  修改: () => t('button.submit'),
  是: () => tr('是'),
  否: () => tr('否'),
  旧ETC卡号: () => tr('(原)ETC卡号'),
  旧ETC卡金额: () => tr('(原)ETC卡金额'),
  旧ETC卡照片: () => tr('(原)ETC卡照片'),
  新ETC卡号: () => tr('(新)ETC卡号'),
  新ETC卡照片: () => tr('(新)ETC卡照片'),
}

/** A label that stays Chinese in every language, followed by what it says for those who read none. */
export function bilingual(label: string): string {
  const meaning = getLocale().startsWith('zh') ? undefined : meanings[label]
  return meaning ? `${label} ${meaning()}` : label
}
