import type { Tenant } from '../core/collection.ts'
import type { SampleKind } from './drawings.ts'
import { STORE_ROOT } from './store.ts'

/** The address of a drawn picture, for seeds; each `variant` looks a little different. */
export const samplePhoto = (tenant: Tenant, kind: SampleKind, variant = 0) =>
  `${tenant.origin}${STORE_ROOT}/samples/${kind}-${variant}.svg`

export const sampleSignature = (tenant: Tenant) => samplePhoto(tenant, 'signature')
