/*
 * Holds, as plain data, which buttons lead from which page to which address. Tests loop over the
 * junctions and hand them to `follow`, which taps each way, compares the address, looks for the
 * text if there is one, and returns to the start page. Small builders write the addresses that
 * share a pattern, so that a car or order is described in one place.
 */
import { orderNumber } from '../../sandbox/orders/seed.ts'

/** A button's name, the address it opens (decoded, without "/pages/") and a text that shows there. */
type Way = [name: string, address: string, shows?: string]

export interface Junction {
  /**
   * Written without "/pages/", like the addresses. A query is allowed and is cut off when the
   * route is compared.
   */
  from: string
  /** Where the buttons are, if their names are not unique on the page. */
  within?: string
  /**
   * The names are put into a regular expression as they are, so a character with a special meaning
   * there would have to be escaped.
   */
  ways: Way[]
  /** Offered only with the feature switches on. */
  switched?: Way[]
}

/**
 * Addresses are compared after decodeURIComponent, so the blanks must reach the address as %20; a
 * plus sign would stay a plus.
 */
const PLATE = '練馬 500 わ 18-00'
const CAR = `car_id=3&car_number=${PLATE}`
const ORDER = orderNumber(3)

const records = (name: string, type: number): Way => [name, `form/record/index?form_type=${type}`]
const carForm = (name: string, page: string): Way => [name, `form/${page}?${CAR}`, PLATE]
/**
 * The whole address is compared as one string, so the order of the parameters counts. `task`
 * brings its own leading ampersand: '&type=2' gives order_id, then type=2, then car_id and
 * car_number.
 */
const orderForm = (name: string, page: string, task = ''): Way => [
  name,
  `form/${page}?order_id=${ORDER}${task}&${CAR}`,
  ORDER,
]

/**
 * Three junctions start at mine/index and differ in `within`. 日常报销 stands among both the tools and
 * the forms with different addresses; in 'main' the first match is taken, so the tools have to
 * come first on that page.
 */
export const junctions: Record<string, Junction> = {
  'the tab bar': {
    from: 'mine/index',
    within: 'nav',
    ways: [
      ['订单', 'order/index'],
      ['车辆管理', 'mine/car/manage'],
    ],
    switched: [
      ['消息', 'message/index'],
      ['通讯录', 'contacts/index'],
    ],
  },
  "the hub's tools": {
    from: 'mine/index',
    within: 'main',
    ways: [
      ['编辑资料', 'mine/info/edit'],
      ['完成订单', 'order/history/index'],
      ['我的钱包', 'mine/purse'],
      ['订单管理', 'mine/order/index'],
      ['ERP系统', 'erp/index'],
      ['动态数据', 'form/record/index?type=dynamic'],
      ['填写记录', 'form/record/index?type=my'],
      ['表单统计', 'form/statistics'],
      ['日常报销', 'form/expense/save'],
      ['审核中心', 'form/record/check'],
      ['车辆统计', 'mine/car/statistics'],
      ['客户分析', 'mine/customer/statistics'],
      ['支付记录', 'order/payLogs'],
    ],
  },
  "the hub's forms": {
    from: 'mine/index',
    within: 'section:has-text("表单管理")',
    ways: [
      records('取车登记', 1),
      records('还车登记', 2),
      records('日常报销', 3),
      records('个人报销', 4),
      records('车辆巡检', 5),
      records('事故登记', 6),
      records('车辆停放', 7),
      records('罚单登记', 8),
      records('个人提成', 9),
      records('车辆修理', 10),
      records('换车登记', 12),
      records('事故修车', 14),
    ],
    switched: [records('退款单据', 15)],
  },
  'a car': {
    from: 'mine/car/detail?id=3',
    ways: [
      ['车辆使用档案', 'mine/car/archives?car_id=3'],
      carForm('车辆停放', 'parking/save'),
      carForm('换车登记', 'change/save'),
      carForm('事故登记', 'accident/save'),
      carForm('罚单登记', 'fine/save'),
      carForm('车辆详情', 'condition/save'),
      carForm('车辆检查', 'inspection/save'),
      carForm('车辆修理', 'maintenance/save'),
      carForm('个人提成', 'commission/save'),
      carForm('个人报销', 'reimbursement/save'),
      carForm('日常报销', 'expense/save'),
      carForm('事故修车', 'acc_maintenance/save'),
    ],
    switched: [carForm('收款单据', 'voucher/index'), ['二手车', `form/used/save?${CAR}`]],
  },
  'a past order': {
    from: `order/history/detail?id=3&order_id=${ORDER}&order_type=2`,
    ways: [
      orderForm('提成', 'commission/save', '&type=2'),
      orderForm('报销', 'reimbursement/save', '&type=2'),
      orderForm('事故', 'accident/save'),
      orderForm('罚单', 'fine/save'),
    ],
    switched: [orderForm('收款', 'voucher/index'), orderForm('退款', 'refund/index')],
  },
  "the office's order": {
    from: 'mine/order/detail?id=3',
    ways: [['中途换车', 'form/change/save']],
    switched: [orderForm('退款单', 'refund/index')],
  },
}
