import { CarStatusEnum } from './carStatus'
import { coloredTable, optionTable, templateTable } from './lookups'

const OrderSourceItem = coloredTable([
  { value: 0, label: '私域', color: '#E6A23C' },
  { value: 1, label: 'Sorlan', color: '#67C23A' },
  { value: 2, label: '客路', color: '#F56C6C' },
  { value: 3, label: '租租车', color: '#6467f0' },
  { value: 4, label: '携程Palmet', color: '#08c160' },
  { value: 5, label: '携程API', color: '#086ec1' },
  { value: 6, label: '租租车API', color: '#e366ca' },
  { value: 7, label: '官网', color: '#ddb141' },
  { value: 8, label: 'QEEQ-API', color: '#1351ef' },
  { value: 9, label: '携程Bexun', color: '#dd6969' },
])

/** The search's picker keeps the channels of one partner together. */
const SOURCE_PICKER_ORDER = [0, 1, 4, 9, 5, 3, 6, 8, 2, 7]

const payType = (payType: number, label: string) => ({ label, payType, amount: '', currency: 'JPY' })

const projectType = (projectType: number, label: string) => ({
  label,
  projectType,
  projectContent: '',
  projectMoney: '',
})

/**
 * The shared option tables, in display order. Only the car statuses are translated.
 * `data` is shared by every screen: copy an entry before writing to it.
 */
export const Enums = Object.freeze({
  PeriodTypeEnum: optionTable([
    ['Min', '分钟'],
    ['Hour', '小时'],
    ['Day', '每天'],
    ['Month', '每月'],
  ]),
  CarStatusEnum,
  OilGunColorEnum: optionTable([
    [1, '红色 RED'],
    [2, '黄色 YELLOW'],
  ]),
  IsFullEnum: optionTable([
    [1, '是 YES'],
    [0, '否 NO'],
  ]),
  WholeCarGlass: optionTable([
    [0, '完好'],
    [1, '有伤'],
  ]),
  FormStatusEnum: optionTable([
    [0, '待审核'],
    [2, '审核通过'],
    [3, '审核不通过'],
  ]),
  OrderStatusEnum: coloredTable([
    { value: 0, label: '未确认', color: '#E6A23C' },
    { value: 1, label: '待取车', color: '#67C23A' },
    { value: 2, label: '待还车', color: '#F56C6C' },
    { value: 3, label: '已完成', color: '#909399' },
    { value: 4, label: '已取消', color: '#909399' },
  ]),
  OrderSourceItem,
  OrderSourceItemEnum: optionTable(
    SOURCE_PICKER_ORDER.map((value) => [value, OrderSourceItem.getLabel(value) ?? '']),
  ),
  PayTypeItemEnum: templateTable('payType', [
    payType(1, '现金 cash'),
    payType(2, 'QR'),
    payType(3, 'POS机'),
    payType(4, '微信'),
    payType(5, '支付宝'),
    payType(6, '客户欠款'),
    payType(7, '韩国账号'),
  ]),
  addProjectItems: templateTable('projectType', [
    projectType(0, '租金类'),
    projectType(1, '代缴类'),
    projectType(2, '附加设备类'),
    projectType(3, '事故类'),
    projectType(4, '保险类'),
    projectType(5, '回收欠款'),
  ]),
  VehicleTypeItem: optionTable([
    [1, '轿车'],
    [2, 'SUV'],
    [3, 'MPV'],
  ]),
  EnergyTypeItem: optionTable([
    [1, '汽油'],
    [2, '柴油'],
    [3, '油电混合'],
  ]),
  commissionTypeItem: optionTable([
    ['1', '取车（送车）'],
    ['2', '还车（車を返却する）'],
    ['3', '挪车（車を動かす）'],
    ['4', '外洗车（洗車場）'],
    ['5', '内饰清洗（内装清掃）'],
    ['6', '时间延迟（時間遅延）'],
    ['8', '营业时间外（営業時間外です）'],
    ['9', '事故收费项目（事故料金項目）'],
    ['7', '其他（雑）'],
  ]),
})
