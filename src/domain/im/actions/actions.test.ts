import { describe, expect, test } from 'vitest'
import { blankMessage, type ImMessage } from '../message'
import { sendTimeFields } from '../times'
import {
  filterFavorites,
  getBatchFavoriteReport,
  getFavoriteMessageId,
  normalizeFavoriteItem,
} from './favorites'
import { getForwardPreview, toForwardTargets } from './forwarding'
import { layOutMenu } from './menuLayout'
import { buildReplyPayload } from './quoting'
import { getMenuActions } from './rules'
import { toTranslateTargetLang } from './translation'

const NOW = Date.UTC(2025, 0, 10)
const PICTURE = 'https://a.myqcloud.com/1.jpg'

const message = (fields: Partial<ImMessage> = {}): ImMessage => ({
  ...blankMessage(),
  ...sendTimeFields(NOW),
  key: '7',
  id: 7,
  from: 'other',
  type: 'text',
  text: '你好',
  ...fields,
})

describe('the menu', () => {
  const menuOf = (fields: Partial<ImMessage>, { now = NOW, mayAct = true } = {}) =>
    getMenuActions(message(fields), () => mayAct, now).join(' ')

  test.each<[Partial<ImMessage>, string]>([
    [{}, 'reply copy partialCopy favorite translate forward multiSelect'],
    [{ text: '  ' }, 'reply favorite forward multiSelect'],
    [{ type: 'system' }, 'reply copy partialCopy favorite forward multiSelect'],
    [{ type: 'image', url: PICTURE }, 'reply favorite forward multiSelect saveMedia'],
    [{ type: 'image', url: 'file:///a.jpg' }, 'reply favorite forward multiSelect'],
    [{ type: 'video', url: PICTURE }, 'reply forward multiSelect saveMedia'],
    [{ type: 'voice' }, 'reply forward multiSelect'],
    [{ type: 'order' }, 'reply favorite forward multiSelect'],
    [{ type: 'file', from: 'me' }, 'reply multiSelect saveFile forward recall'],
    [{ type: 'location_share', from: 'me' }, 'reply recall'],
    [{ type: 'voice', from: 'me', id: '4_17_ab' }, 'forward multiSelect recall'],
    [{ from: 'me', isRecalled: true }, ''],
  ])('of %o offers "%s"', (fields, actions) => expect(menuOf(fields)).toBe(actions))

  test('needs no right for quoting and copying', () => {
    expect(menuOf({ from: 'me' }, { mayAct: false })).toBe('reply copy partialCopy')
  })

  test('offers a recall for exactly two minutes, and never without a time', () => {
    expect(menuOf({ from: 'me' }, { now: NOW + 120_000 })).toContain('recall')
    expect(menuOf({ from: 'me' }, { now: NOW + 120_001 })).not.toContain('recall')
    expect(menuOf({ from: 'me', sendTimeMs: null, sendTime: '?' })).not.toContain('recall')
  })

  // The list is a column in the middle of a wide window.
  const list = { left: 100, right: 500, top: 50, bottom: 650 }
  test.each([
    ['above the finger', [200, 400, 300, 340], 280, [130, 176, 'top']],
    ['on the middle without a finger', [200, 400, 300, 340], 0, [150, 176, 'top']],
    ['18 px inside the bubble', [200, 400, 300, 340], 201, [68, 176, 'top']],
    ['16 px inside the right edge', [460, 490, 300, 340], 489, [284, 176, 'top']],
    ['16 px inside the left edge', [110, 200, 300, 340], 111, [16, 176, 'top']],
    ['above, where it just fits', [200, 400, 148, 200], 300, [150, 24, 'top']],
    ['below a bubble near the top', [200, 400, 147, 200], 300, [150, 164, 'bottom']],
    ['over a bubble taller than the list', [200, 400, -90, 900], 300, [150, 524, 'bottom']],
  ] as const)('stands %s', (_, [left, right, top, bottom], x, expected) => {
    const layout = layOutMenu({ list, bubble: { left, right, top, bottom }, x }, { width: 100, height: 60 })
    expect([layout.left, layout.top, layout.position]).toEqual(expected)
  })
})

test.each<[Partial<ImMessage>, string, string | undefined]>([
  [{ senderName: '田中' }, '甲', '田中'],
  [{ from: 'system' }, '甲', '系统消息'],
  [{ from: 'me' }, '甲', 'login-甲'],
  [{ from: 'me' }, '', '我'],
  [{}, '甲', '甲'],
  [{}, '', '未知用户'],
  [{ id: '4_17_ab' }, '甲', undefined],
  [{ id: '' }, '甲', undefined],
])('a quote of %o in the chat "%s" names %s', (fields, chatName, senderName) => {
  const names = { chatName, myName: chatName && `login-${chatName}` }
  expect(buildReplyPayload(message(fields), names)?.senderName).toBe(senderName)
})

test('forward targets are read from any rows, and the preview sums up what goes', () => {
  const rows = [null, {}, { conversationId: 1, conversationType: 1, conversationName: '王 [客服 李]' }]
  expect(toForwardTargets([...rows, { conversationId: 2, conversationAvatar: 'file:///a' }])).toEqual([
    { id: 1, type: 'direct', name: '王', avatar: '' },
    { id: 2, type: 'group', name: '未命名会话', avatar: '' },
  ])
  const lists = [[message({ type: 'file' })], [message({ type: 'location', address: '成田' })], []]
  expect([...lists, [message(), message()]].map(getForwardPreview)).toEqual([
    '[文件]',
    '[位置] 成田',
    '',
    '已选择 2 条消息',
  ])
})

describe('favourites', () => {
  const favorite = (messageType: string, previewText: string, content?: unknown, extraData?: unknown) =>
    normalizeFavoriteItem({ messageType, previewText, payloadJson: JSON.stringify({ content, extraData }) })

  test('are saved by a number, which is never rounded', () => {
    const ids = ['12', '4_17_ab', '', '9007199254740993'].map((id) => getFavoriteMessageId(message({ id })))
    expect(ids).toEqual([12, null, null, '9007199254740993'])
  })

  test('drop the tag of a card, and show only a picture from the web', () => {
    expect(favorite('location', '[位置] 成田').displayText).toBe('成田')
    expect(favorite('text', '[位置] 成田').displayText).toBe('[位置] 成田')
    expect(favorite('image', '', ` ${PICTURE}`).image).toBe(`${PICTURE}?imageMogr2/thumbnail/200x200`)
    expect(favorite('image', '', '/data/secret.jpg').image).toBe('')
    expect(
      normalizeFavoriteItem({ messageType: 'order', payloadJson: '{', previewText: '[订单]' }).order,
    ).toBeNull()
  })

  test('sum up an order, whichever fields hold its places and times', () => {
    const content = JSON.stringify({
      pickUp: '2025/1/9 10:00',
      getStoreName: '成田店',
      return: '9:30',
      id: 5,
    })
    expect(favorite('order', '', content, { id: 6, orderId: ' ', pickupAddress: ' ' }).order).toMatchObject({
      orderId: '5',
      pickupLine: '成田店 2025/1/9 10:00',
      returnLine: '9:30',
    })
    expect(favorite('order', '[订单] A1', '[1]').order).toMatchObject({ orderId: 'A1', pickupLine: '' })
  })

  test('are filtered by type and by a word of their text or type', () => {
    const items = [favorite('text', 'ETC image'), favorite('image', ''), favorite('location', 'etc')]
    const found = (type: string, word: string) =>
      filterFavorites(items, type, word).map((one) => one.messageType)
    expect(found('all', ' Etc ')).toEqual(['text', 'location'])
    expect(found('image', 'imag')).toEqual(['image'])
  })

  test('report only the counts above 0', () => {
    expect(getBatchFavoriteReport({ saved: 2, duplicated: 0, unsupported: 1 })).toBe('已收藏2条，1条不支持')
    expect(getBatchFavoriteReport({ saved: 0, duplicated: 0, unsupported: 0 })).toBe('操作完成')
  })
})

test('each language of the app has its code at the server', () => {
  expect(['zh', 'zh-TW', 'ko', 'fr'].map(toTranslateTargetLang)).toEqual(['cn', 'cht', 'ko', 'cn'])
})
