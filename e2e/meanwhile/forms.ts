import { demoAccounts } from '../../sandbox/core/staff.ts'
import { choose, input } from '../support/formSteps.ts'
import { button } from '../support/screen.ts'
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
  {
    name: "a reviewed form's edit, while the record is approved",
    route: '/pages/form/parking/save?parking_id=4',
    fill: (app) => input(app, '备注').fill('4階 C-01'),
    meanwhile: (office) => office.patch('parking', 4, { status: 2 }),
    send: (app) => button(app, '修改').click(),
    call: 'PUT /form/parking/update',
    says: '记录已被审核，修改未提交。请重新打开后再修改',
  },
]
