import { productApi } from '@/api/erp/productApi'
import type { ErpProduct } from '@/domain/erp/records'
import { tr } from '@/locales'
import type { ErpResource } from './resource'

/** Products are no bills, since nobody audits them, but they share the bills' list, detail and edit pages. */
export const products = (): ErpResource<ErpProduct> => ({
  rights: 'product',
  api: productApi,
  detailPath: '/pages/erp/product/detail',
  editPath: '/pages/erp/product/edit',
  deniedText: tr('暂无产品信息查看权限'),
  invalidIdText: tr('产品编号无效'),
  wording: {
    create: { title: tr('新增产品'), denied: tr('暂无产品新增权限'), saveLabel: tr('创建产品') },
    update: { title: tr('编辑产品'), denied: tr('暂无产品编辑权限') },
    loadFailed: tr('获取产品详情失败'),
  },
})
