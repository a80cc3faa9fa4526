export const LOGIN = '/pages/login'
export const ORDER_LIST = '/pages/order/index'
export const MINE = '/pages/mine/index'
