import type { BillApi } from '@/api/erp/billApi'
import type { ErpBill } from '@/domain/erp/records'
import { ERP_PERMISSIONS, type ErpEditable } from '@/domain/permission/erp'
import type { Id, MaybeId } from '@/domain/values'
import { fillIn, tr } from '@/locales'
import type { RoutePath } from '@/pageTable'
import { buildRoute } from '@/platform/pages'
import { hasErpPermi } from '@/utils/permission/erp'
import type { Trace } from '@/utils/request'

/** What the list, the detail and the edit page of one kind of record all need to know. */
export interface ErpResource<Item = unknown> {
  /** "purchaseOrder" stands for `purchaseOrderQuery`, `purchaseOrderCreate` and so on. */
  rights: ErpEditable
  api: Pick<BillApi, 'root' | 'create' | 'update'> & { get: (id: Id) => Promise<Item | null> }
  detailPath: RoutePath
  editPath: RoutePath
  /** Carried from each of its pages to the next. */
  query?: Record<string, string>
  /** Shown to a user who may not read it. */
  deniedText: string
  invalidIdText: string
  wording: EditWording
}

/** The wording of one mode of an edit page. */
interface EditTexts {
  title: string
  denied: string
  /** Without them: "保存修改", and "返回列表" or "返回详情". */
  saveLabel?: string
  cancelLabel?: string
  trace?: Trace
}

/** The texts of the edit page. */
interface EditWording {
  create: EditTexts
  update: EditTexts
  loadFailed: string
  /** For an audited bill, when it is not the usual refusal. */
  audited?: string
}

/** The texts that the kinds of bill share, round the name of one. `own` holds what a kind says otherwise. */
export function wordingOf(
  title: string,
  loadFailed: string,
  own: { billName?: string; create?: Partial<EditTexts>; update?: Partial<EditTexts>; audited?: string } = {},
): Pick<BillKind, 'deniedText' | 'approveQuestion' | 'reverseQuestion' | 'wording'> {
  const titled = (sentence: string) => fillIn(sentence, { title })
  const page = titled(tr('App{title}编辑'))
  const bill = { title: own.billName ?? title }
  return {
    deniedText: titled(tr('暂无{title}查看权限')),
    approveQuestion: fillIn(tr('确认将这张{title}标记为已审核吗？'), bill),
    reverseQuestion: fillIn(tr('确认撤销这张{title}的审核状态吗？'), bill),
    wording: {
      create: {
        title: titled(tr('{title}新增')),
        denied: titled(tr('暂无{title}新增权限')),
        saveLabel: titled(tr('创建{title}')),
        trace: { page, action: titled(tr('创建{title}')) },
        ...own.create,
      },
      update: {
        title: titled(tr('{title}编辑')),
        denied: titled(tr('暂无{title}编辑权限')),
        trace: { page, action: titled(tr('保存{title}')) },
        ...own.update,
      },
      loadFailed,
      audited: own.audited,
    },
  }
}

/** A kind of record that is audited. */
export interface BillKind extends ErpResource<ErpBill> {
  rights: Exclude<ErpEditable, 'product'>
  api: BillApi
  approveQuestion: string
  reverseQuestion: string
}

export const permissionTo = ({ rights }: ErpResource, verb: 'Query' | 'Create' | 'Update') =>
  ERP_PERMISSIONS[`${rights}${verb}`]

/** For `useErpList`. */
export const readAccess = (resource: ErpResource) => ({
  permission: permissionTo(resource, 'Query'),
  deniedText: resource.deniedText,
  kind: resource.api.root,
})

export const mayUpdate = (resource: ErpResource) => hasErpPermi(permissionTo(resource, 'Update'))

export const detailRoute = ({ detailPath, query }: ErpResource, id: MaybeId) =>
  buildRoute(detailPath, { ...query, id })

/** Without an id, the page that creates one. */
export const editRoute = ({ editPath, query }: ErpResource, id?: MaybeId) =>
  buildRoute(editPath, { ...query, id })
