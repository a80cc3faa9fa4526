import { decide } from '../support/formSteps.ts'
import type { Race } from './race.ts'

export const officeRaces: Race[] = [
  {
    name: "a claim's approval, while its filer raises it",
    account: 'reviewer',
    route: '/pages/form/reimbursement/detail?id=1',
    before: (office) => office.patch('order-reimbursement', 1, { status: 0 }),
    meanwhile: (office) => office.patch('order-reimbursement', 1, { oilMoney: 99_000 }),
    send: (app) => decide(app, '通过'),
    call: 'POST /form/order-reimbursement/reviewer',
    says: '记录已更新，请确认后重新审核',
    shows: '99000 JPY',
  },
]
