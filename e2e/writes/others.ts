/*
 * Lists the writes that are not sent from the driver's forms, from a reviewer's decision to a
 * change of group role. `fill` enters the data once, `ask` brings the sending button back before
 * each try, and `sendButton` finds it. Rows without `ask` rely on the button being there once
 * `fill` is done.
 */
import { chats } from '../support/chat.ts'
import { fillPurchase } from '../support/erp.ts'
import { input } from '../support/formSteps.ts'
import { button, dialog, tap } from '../support/screen.ts'
import type { Write } from './write.ts'

export const otherWrites: Write[] = [
  {
    name: 'decision',
    account: 'reviewer',
    route: '/pages/form/get_car/detail?id=8',
    async fill(app) {
      await button(app, '不通过').click()
      await input(app, '审核备注').fill('写真が読めません')
      // Closes the dialog again, since `ask` opens it before each try. The remark typed here has
      // to survive that closing to be sent.
      await dialog(app).press('Escape')
      // Without this wait, the tap in `ask` could come while the dialog is still closing.
      await dialog(app).waitFor({ state: 'hidden' })
    },
    ask: (app) => button(app, '不通过').click(),
    sendButton: (app) => button(app, '确认'),
    call: 'POST /form/order-pick-up/reviewer',
    done: '操作成功',
  },
  {
    name: 'car fix',
    account: 'manager',
    route: '/pages/mine/car/detail?id=6',
    async fill(app) {
      await button(app, '修正车台番号').click()
      await input(app, '车台番号').fill('KF2P-1')
    },
    sendButton: (app) => button(app, '确认'),
    call: 'PUT /car/manager/update',
    done: '修正成功',
  },
  {
    name: 'bill',
    account: 'clerk',
    route: '/pages/erp/purchase/edit',
    fill: fillPurchase,
    // The pattern accepts any button whose name starts with 创建, whatever follows it.
    sendButton: (app) => button(app, /^创建/),
    call: 'POST /erp/purchase-order/create',
    failed: '未收到答复，可能已创建，请在此重试',
    done: '创建成功',
  },
  {
    name: 'audit',
    account: 'manager',
    route: '/pages/erp/sale/detail?id=1',
    // Nothing is entered here, so there is no `fill`; the tap only brings up the question that 确定
    // answers.
    ask: (app) => button(app, '审核通过').click(),
    sendButton: (app) => button(dialog(app), '确定'),
    call: 'PUT /erp/sale-order/update-status',
    done: '已审核',
  },
  {
    name: 'schedule',
    account: 'manager',
    route: '/pages/message/schedule-edit',
    fill: (app) => input(app, '标题').fill('洗車'),
    sendButton: (app) => button(app, '保存'),
    call: 'POST /admin/schedule',
    failed: '保存失败',
    done: '创建成功',
  },
  {
    name: 'group change',
    account: 'manager',
    route: `/pages/message/groupManage?chatId=${chats.dispatch}`,
    fill: (app) => tap(app, '成员管理'),
    // Looked up in the dialog named 群成员, which `fill` opened once; the question that follows is
    // confirmed with 确定.
    ask: (app) => button(dialog(app, '群成员'), '取消管理').click(),
    sendButton: (app) => button(dialog(app), '确定'),
    call: 'PUT /im/*/role',
    failed: '操作失败',
    done: '操作成功',
  },
]
