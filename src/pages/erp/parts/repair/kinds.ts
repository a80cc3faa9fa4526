import { maintenanceOutApi } from '@/api/erp/maintenanceOutApi'
import { tr } from '@/locales'
import { wordingOf, type BillKind } from '../resource'

/** A bill that issues parts from stock for the repair of a car. */
export const repairOuts = (): BillKind => ({
  rights: 'maintenanceOut',
  api: maintenanceOutApi,
  detailPath: '/pages/erp/repair/detail',
  editPath: '/pages/erp/repair/edit',
  ...wordingOf(tr('维修出库'), tr('获取维修详情失败'), { billName: tr('维修出库单') }),
  invalidIdText: tr('维修单编号无效'),
})
