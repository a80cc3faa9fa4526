/*
 * Decides what a car change still lacks, as one ordered list in which the first failing check is
 * the one reported. The checks on the card swap and on the add-on are wrapped so that they apply
 * only while that choice is made. The payment checks come last, after the charges that make up the
 * total.
 */
import { onlyIf, required, requiredTime, type Check } from '@/domain/checks'
import { toText } from '@/domain/values'
import { tr } from '@/locales'
import { CHANGE_TYPE_CUSTOM, type ChangeEntry } from './change'
import { payChecks } from './payment'

const trimmed = (text: string | null) => toText(text).trim()

const withSwap = (check: Check<ChangeEntry>) => onlyIf((form) => form.isChangeEtc === 1, check)
const withAddOn = (check: Check<ChangeEntry>) => onlyIf((form) => !!form.isAddProject, check)

export const changeChecks: Check<ChangeEntry>[] = [
  required('orderId', () => tr('请选择订单号')),
  required('changeType', () => tr('请选择换车类型')),
  {
    fails: (form) => form.changeType === CHANGE_TYPE_CUSTOM && !trimmed(form.changeTypeName),
    text: () => tr('请输入自定义换车类型'),
    anchor: 'changeTypeName',
  },
  requiredTime('changeTime', () => tr('请选择换车时间')),
  required('isChangeEtc', () => '请选择是否更换ETC卡'),
  withSwap(required('etcNumber', () => '请选择原ETC卡号')),
  withSwap(required('changeEtcNumber', () => '请选择新ETC卡号')),
  withSwap({
    // "101" and " 101 " are the same card. Two empty numbers would match as well, so both are
    // required earlier in the list.
    fails: (form) => trimmed(form.etcNumber) === trimmed(form.changeEtcNumber),
    text: () => '新旧ETC卡号不能相同',
    anchor: 'changeEtcNumber',
  }),
  withSwap(required('etcMoney', () => '请输入ETC卡金额')),
  withSwap(required('etcCardPhoto', () => '请上传原ETC卡照片')),
  required('changeCarId', () => tr('请选择新车牌号')),
  withSwap(required('changeEtcCardPhoto', () => '请上传新ETC卡照片')),
  withAddOn({
    // Blanks alone count as missing.
    fails: (form) => !trimmed(form.projectContent),
    text: () => tr('追加项目内容'),
    anchor: 'projectContent',
  }),
  withAddOn(required('addProjectMoney', () => tr('追加项目金额'))),
  payChecks.payType,
  payChecks.sum,
  payChecks.proof,
  payChecks.negative,
]
