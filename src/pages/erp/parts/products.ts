import { tr } from '@/locales'
import type { ErpResource } from './resource'

export const products = (): ErpResource => ({
  rights: 'product',
  detailPath: '/pages/erp/product/detail',
  editPath: '/pages/erp/product/edit',
  deniedText: tr('暂无产品信息查看权限'),
  invalidIdText: tr('产品编号无效'),
})
