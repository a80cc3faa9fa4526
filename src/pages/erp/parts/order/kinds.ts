import { purchaseOrderApi } from '@/api/erp/purchaseApi'
import { saleOrderApi } from '@/api/erp/saleApi'
import { newBillButtons, storedBillButtons } from '@/domain/erp/erpBillEdit'
import type { OrderType } from '@/domain/erp/erpOrderBill'
import { customer, supplier, type Partner } from '@/domain/erp/partners'
import { t, tr } from '@/locales'
import { wordingOf, type BillKind } from '../resource'

type ListText = 'listTitle' | 'search' | 'unit' | 'progress'
type DetailText = 'detailTitle' | 'time' | 'itemProgress'
type EditText = 'date' | 'chooseDate' | 'chooseTime' | 'remarkPlaceholder' | 'addItem' | 'noItems'

export interface OrderKind extends BillKind {
  type: OrderType
  partner: Partner
  /** How much has been received or delivered, on the order and on each row. */
  doneField: 'inCount' | 'outCount'
  texts: Record<ListText | DetailText | EditText, string>
}

export const purchaseOrders = (): OrderKind => ({
  type: 'purchase',
  rights: 'purchaseOrder',
  api: purchaseOrderApi,
  detailPath: '/pages/erp/purchase/detail',
  editPath: '/pages/erp/purchase/edit',
  partner: supplier(),
  doneField: 'inCount',
  invalidIdText: tr('采购单编号无效'),
  texts: {
    listTitle: tr('采购订单'),
    search: tr('搜索采购单号'),
    unit: tr('条采购订单'),
    detailTitle: tr('采购详情'),
    progress: tr('入库进度'),
    itemProgress: '入库 ',
    date: tr('采购日期'),
    time: tr('采购时间'),
    chooseDate: tr('请选择采购日期'),
    chooseTime: tr('请选择采购时间'),
    remarkPlaceholder: '补充采购订单备注',
    addItem: '+ 新增采购商品',
    noItems: '暂无采购商品明细',
  },
  ...wordingOf(t('erp.purchase_order'), tr('获取采购订单详情失败'), {
    create: {
      title: tr('新增采购订单'),
      denied: tr('暂无新增采购订单权限'),
      ...newBillButtons('创建采购订单'),
    },
    update: { title: tr('编辑采购订单'), denied: tr('暂无编辑采购订单权限'), ...storedBillButtons },
    audited: tr('已审核采购订单不支持修改'),
  }),
})

export const saleOrders = (): OrderKind => ({
  type: 'sale',
  rights: 'saleOrder',
  api: saleOrderApi,
  detailPath: '/pages/erp/sale/detail',
  editPath: '/pages/erp/sale/edit',
  partner: customer(),
  doneField: 'outCount',
  invalidIdText: tr('销售单编号无效'),
  texts: {
    listTitle: tr('销售订单'),
    search: tr('搜索销售单号'),
    unit: tr('条销售订单'),
    detailTitle: tr('销售详情'),
    progress: tr('出库进度'),
    itemProgress: '出库 ',
    date: tr('下单日期'),
    time: tr('下单时间'),
    chooseDate: tr('请选择下单日期'),
    chooseTime: tr('请选择下单时间'),
    remarkPlaceholder: '补充销售订单备注',
    addItem: '+ 新增销售商品',
    noItems: '暂无销售商品明细',
  },
  ...wordingOf(t('erp.sale_order'), tr('获取销售订单详情失败'), {
    create: {
      title: tr('新增销售订单'),
      denied: tr('暂无新增销售订单权限'),
      ...newBillButtons('创建销售订单'),
    },
    update: { title: tr('编辑销售订单'), denied: tr('暂无编辑销售订单权限'), ...storedBillButtons },
    audited: tr('已审核销售订单不支持修改'),
  }),
})
