/*
 * Checks how loosely shaped data is read for the cards in a chat: pictures and previews of quick
 * replies, order cards, and the point of a location. The inputs mix real values, JSON in strings,
 * broken JSON and missing fields, and none of them may throw.
 */
import { expect, it } from 'vitest'
import type { RentalOrder } from '@/domain/order/record'
import type { ImMessage } from '../message'
import { toOrderCard } from './orderCard'
import { getMessagePoint } from './places'
import { getKbPreview, normalizeQuickReplyImageMap } from './quickReply'

// Broken JSON is treated in two ways: "[a" is kept as an address, while '{"ja":' yields nothing.
it.each<[unknown, string[], string[]]>([
  [null, [], []],
  ['  ', [], []],
  [7, [], []],
  [' x.png ', ['x.png'], ['x.png']],
  [
    ['a', ' ', ' b', null],
    ['a', 'b'],
    ['a', 'b'],
  ],
  ['["a","b"]', ['a', 'b'], ['a', 'b']],
  ['[]', [], []],
  ['[a', ['[a'], ['[a']],
  ['{"ja":', [], []],
  [' {"default":["a","b"],"ja":["c"]}', ['a', 'b'], ['c']],
  [{ 'zh-CN': 'a', ja: [], common: '["b"]' }, ['a'], ['b']],
  [{ zh: null, 'zh-CN': 'a', default: '', all: 'b' }, ['b'], ['b']],
  [{ default: [], common: ['a'] }, [], []],
])('reads the pictures %j as %j in Chinese and %j in Japanese', (value, zh, ja) => {
  expect(normalizeQuickReplyImageMap(value)).toMatchObject({ zh, ja })
})

it('previews the first language that has a text, up to 50 whole characters', () => {
  const preview = (contentEn: string) =>
    getKbPreview({ id: 1, title: '', contentZh: '', contentEn, contentKo: '예' })
  // Each car is two UTF-16 units, so a cut by `length` would keep only 25 of them.
  expect(preview('🚗'.repeat(50))).toBe('🚗'.repeat(50))
  expect(preview('🚗'.repeat(51))).toBe(`${'🚗'.repeat(50)}...`)
})

it('builds an order card from whichever fields the row has', () => {
  const row = {
    id: 9,
    status: 4,
    getStoreName: '成田店',
    getAddress: '古込',
    returnTime: '5/2',
    notes: 'ETC',
  }
  // A missing place or car shows as "-", whereas a missing time or note stays empty.
  expect(toOrderCard(row as unknown as RentalOrder)).toEqual({
    id: 9,
    orderId: 9,
    status: 'unknown',
    pickUp: '成田店',
    pickUpTime: '',
    return: '-',
    returnTime: '5/2',
    car: '-',
    orderNotes: 'ETC',
    onSiteNotes: '',
  })
})

// A latitude of 0 counts as no position, so the point is then sought in `content`, where numbers
// may be strings.
it.each([
  [{ latitude: 35.6, longitude: 139.7, content: '{"latitude":1,"longitude":2}' }, [35.6, 139.7]],
  [{ latitude: 0, longitude: 5, content: '{"latitude":"35.6","longitude":139.7}' }, [35.6, 139.7]],
  [{ latitude: 0, longitude: 139.7, content: '{' }, []],
  [{ content: '{"latitude":[35],"longitude":"east"}' }, []],
])('finds the point of %j', (message, degrees) => {
  expect(Object.values(getMessagePoint(message as ImMessage) ?? {})).toEqual(degrees)
})
