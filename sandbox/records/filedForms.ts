import type { Tenant } from '../core/collection.ts'
import { cars } from '../firm/cars.ts'
import * as families from '../forms/families.ts'
import type { FormRow } from '../forms/family.ts'
import { findOrder } from '../orders/lifecycle.ts'

export interface FiledForm extends FormRow {
  formType: number
  storeId?: number
}

/** A form belongs to the store where its order starts, else to the one that keeps its car. */
const storeOf = (tenant: Tenant, { orderId, carId }: FormRow) =>
  findOrder(tenant, orderId)?.getAddressId ?? cars(tenant).find(carId)?.carGarageId

/** The records of every family that has a form type, latest first. */
export const filedForms = (tenant: Tenant): FiledForm[] =>
  Object.values(families)
    .flatMap(({ formType, formTypeOf, records }) =>
      formType
        ? records(tenant).rows.map((row) => ({
            ...row,
            formType: formTypeOf?.(row) ?? formType,
            storeId: storeOf(tenant, row),
          }))
        : [],
    )
    .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
