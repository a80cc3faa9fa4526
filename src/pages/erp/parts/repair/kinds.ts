import { maintenanceOutApi } from '@/api/erp/maintenanceOutApi'
import { tr } from '@/locales'
import type { BillKind } from '../resource'

/** A bill that issues parts from stock for the repair of a car. */
export const repairOuts = (): BillKind => ({
  rights: 'maintenanceOut',
  api: maintenanceOutApi,
  detailPath: '/pages/erp/repair/detail',
  editPath: '/pages/erp/repair/edit',
  deniedText: tr('暂无维修出库查看权限'),
  invalidIdText: tr('维修单编号无效'),
  approveQuestion: tr('确认将这张维修出库单标记为已审核吗？'),
  reverseQuestion: tr('确认撤销这张维修出库单的审核状态吗？'),
  wording: {
    create: {
      title: tr('维修出库新增'),
      denied: tr('暂无维修出库新增权限'),
      saveLabel: tr('创建维修出库'),
      trace: { page: tr('App维修出库编辑'), action: tr('创建维修出库') },
    },
    update: {
      title: tr('维修出库编辑'),
      denied: tr('暂无维修出库编辑权限'),
      trace: { page: tr('App维修出库编辑'), action: tr('保存维修出库') },
    },
    loadFailed: tr('获取维修详情失败'),
  },
})
