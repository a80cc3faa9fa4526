import { optionSelectUser } from '@/api/userApi'
import type { ErpOption } from '@/domain/erp/records'
import { toText } from '@/domain/values'
import { http } from '@/utils/request'

export const simpleListCall = (root: string) => async () =>
  (await http.page<ErpOption>(`${root}/simple-list`)).rows

export const listAccountSimple = simpleListCall('/erp/account')
export const listCustomerSimple = simpleListCall('/erp/customer')
export const listSupplierSimple = simpleListCall('/erp/supplier')
export const listWarehouseSimple = simpleListCall('/erp/warehouse')

export const partnerLists = { supplier: listSupplierSimple, customer: listCustomerSimple }

export const listUserSimple = async (): Promise<ErpOption[]> =>
  (await optionSelectUser()).rows.map((user) => ({
    ...user,
    name: toText(user.name) || user.nickname,
  }))
