import { seedAccidents, seedFines } from '../orders/linkedRecords.ts'
import { defineFamily } from './family.ts'

const AWAITING_ESTIMATE = 1
const SETTLED_WITH_CUSTOMER = 2

export const accidents = defineFamily({
  name: 'order-accident',
  formType: 6,
  seed: seedAccidents,
  // The business stage is the server's to set, and no path moves it on.
  beforeSave: ({ body }, stored) => ({
    bizStage: stored?.bizStage ?? (body.needJianJiShu ? AWAITING_ESTIMATE : SETTLED_WITH_CUSTOMER),
  }),
})

export const fines = defineFamily({ name: 'order-fine', formType: 8, seed: seedFines })
