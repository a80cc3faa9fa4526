import { dayAt } from '../../sandbox/core/time.ts'
import type { App } from '../support/app.ts'
import { card } from '../support/orders.ts'
import { ORDER_LIST } from '../support/pages.ts'
import { answerDialog, dialog } from '../support/screen.ts'
import { MOVED, type Race } from './race.ts'

const tapOnPickUp = (app: App, name: string) => card(app, 1, '取').getByRole('button', { name }).click()

async function chooseDriver(app: App) {
  await tapOnPickUp(app, '司机指定')
  await answerDialog(app, '修改')
  await dialog(app).getByRole('option', { name: '王 小明' }).click()
}

async function choosePlate(app: App) {
  await tapOnPickUp(app, '修改车牌')
  await answerDialog(app, '修改')
  await dialog(app).getByRole('option', { name: '成田 300 わ 26-49' }).click()
}

/** Another car and a later return. */
const moved = { carId: 3, carNumber: '練馬 500 わ 18-00', endTime: '2099-01-01 10:00:00' }

export const taskRaces: Race[] = [
  {
    name: "a driver's appointment, while the office moves the order to another car",
    account: 'manager',
    route: ORDER_LIST,
    fill: chooseDriver,
    meanwhile: (office) => office.patch('orders', 1, moved),
    send: (app) => answerDialog(app, '确认'),
    call: 'PUT /app/order/dispatchOrder',
    arrives: { ...moved, userId: 5, orderType: 1 },
  },
  {
    name: "a driver's appointment, while another takes the task",
    account: 'manager',
    route: ORDER_LIST,
    fill: chooseDriver,
    meanwhile: (office) => office.patch('orders', 1, { userId: 9, nickName: '高橋' }),
    send: (app) => answerDialog(app, '确认'),
    call: 'PUT /app/order/dispatchOrder',
    says: MOVED,
  },
  {
    name: "a plate's change, while the office prolongs the order",
    route: ORDER_LIST,
    fill: choosePlate,
    meanwhile: (office) => office.patch('orders', 1, { endTime: moved.endTime }),
    send: (app) => answerDialog(app, '确认'),
    call: 'PUT /app/order/operator',
    arrives: { carNumber: '成田 300 わ 26-49', endTime: moved.endTime },
  },
  {
    name: "a plate's change, while the office moves the pick-up to another time",
    route: ORDER_LIST,
    fill: choosePlate,
    meanwhile: (office) => office.patch('orders', 1, { startTime: dayAt(0, '16:45') }),
    send: (app) => answerDialog(app, '确认'),
    call: 'PUT /app/order/operator',
    arrives: { executeTime: dayAt(0, '16:45') },
    shows: '16:45',
  },
  {
    name: "a plate's change, while the office moves the order to another car",
    route: ORDER_LIST,
    fill: choosePlate,
    meanwhile: (office) => office.patch('orders', 1, moved),
    send: (app) => answerDialog(app, '确认'),
    call: 'PUT /app/order/operator',
    says: MOVED,
    shows: moved.carNumber,
  },
  {
    name: "a plate's confirmation, while the office moves the order to another car",
    route: ORDER_LIST,
    fill: (app) => tapOnPickUp(app, '修改车牌'),
    meanwhile: (office) => office.patch('orders', 1, moved),
    send: (app) => answerDialog(app, '现场确认'),
    call: 'PUT /app/order/on_site',
    says: MOVED,
    shows: moved.carNumber,
  },
]
