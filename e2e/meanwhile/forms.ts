import { demoAccounts } from '../../sandbox/core/staff.ts'
import { choose } from '../support/formSteps.ts'
import type { Race } from './race.ts'

export const formRaces: Race[] = [
  {
    name: 'settlement, while the balance grows',
    route: '/pages/form/settle/save?type=3',
    fill: (app) => choose(app, '结算对象', '佐藤 美咲'),
    meanwhile: (office) =>
      office.patch('staff', demoAccounts.driver.id, { settableReimbursementMoney: 9900 }),
    call: 'POST /form/settlement/create',
    arrives: { totalMoney: 5280 },
  },
]
