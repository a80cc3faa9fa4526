import { expect, test } from 'vitest'
import { normalizePushPayload } from './payload'
import { pushTargetOf } from './target'

const order = { type: 'order', orderDbId: 12 }
const json = JSON.stringify(order)

test.each([
  [{ payload: order }, order],
  [{ payload: JSON.stringify(json) }, order],
  [{ payload: encodeURIComponent(json) }, order],
  [{ payload: { payload: json } }, order],
  [{ content: json }, order],
  [{ payload: JSON.stringify(JSON.stringify(json)) }, null],
  [{ payload: { messageType: 'x, relocation' } }, { type: 'order', messageType: 'x, relocation' }],
  [
    { payload: { orderDbId: 1 }, title: '新急单' },
    { type: 'order', reminderType: 'urgent', source: 'urgent_order' },
  ],
  [{ payload: {}, content: '新消息' }, { type: 'im' }],
  [{ payload: {}, title: 'hello' }, null],
  [{ title: '急单', content: '100% 急单' }, null],
  [null, null],
])('the notification %j carries %j', (message, payload) => {
  expect(normalizePushPayload(message)).toEqual(payload)
})

const above = (path: string, query: object) => ({ method: 'navigateTo', path: `/pages/${path}`, query })

test.each([
  [
    {
      type: 'im_message',
      conversationId: 7,
      name: '配车',
      conversationType: 0,
      chatType: 2,
      avatar: '',
      path: '/x',
    },
    above('message/chat', { chatId: '7', name: '配车', conversationType: '0' }),
  ],
  [
    { type: 'im', chatId: 7 },
    { method: 'reLaunch', path: '/pages/message/index' },
  ],
  [
    { ...order, path: '/pages/mine/index?a=1', reLaunch: 1 },
    { method: 'reLaunch', path: '/pages/mine/index?a=1' },
  ],
  [{ ...order, reminderType: 'urgent,relocation' }, above('message/reminder-list', { tab: 'all' })],
  [
    { ...order, reminderType: '', messageType: 'time_change' },
    above('message/reminder-list', { tab: 'time_change' }),
  ],
  [{ ...order, orderId: 'MV1' }, above('order/orderDetail', { id: '12' })],
  [{ type: 'order', saasOrderNo: 'MV1' }, above('order/orderDetail', { orderId: 'MV1' })],
  [{ type: 'order' }, undefined],
  [{ ...order, type: 'news' }, undefined],
])('a tap on %j opens %j', (payload, target) => {
  expect(pushTargetOf(payload)).toEqual(target)
})
