import { expect, test } from 'vitest'
import { pay } from '@/testing/handover'
import { blankPickUp } from './pickUp'
import { findUnfiled } from './unfiled'

const photo = (name: string) => `https://store/images/up/${name}.jpg`
const pickUp = (photos: string[], remark: string) => ({ ...blankPickUp(), photo: photos, remark })

test('a photo that the server signs anew is no other, and a remark is added to the one filed', () => {
  const record = pickUp([`${photo('a')}?sign=2`], '钥匙两把')
  expect(findUnfiled(pickUp([photo('a')], '两把'), record)).toBeNull()
  expect(findUnfiled(pickUp([photo('a'), photo('b')], '左门有划痕'), record)?.additions).toEqual({
    photo: [...record.photo, photo('b')],
    remark: '钥匙两把\n左门有划痕',
  })
})

test.each([
  { record: 1430, paid: [pay(1, 1000), pay(2, '430')], named: false },
  { record: 0, paid: [], named: true },
  { record: 1430, paid: [pay(1, 1430)], named: true },
])("a draft's money beside a record of $record is named, never added: $named", ({ record, paid, named }) => {
  const filed = { ...pickUp([], ''), totalMoney: record, payDetails: paid }
  const pickUpDetails = [{ equipmentName: 'チャイルドシート', num: 2 }]
  const draft = {
    ...pickUp([], ''),
    pickUpDetails,
    totalMoney: 1430,
    payDetails: [pay(2, 430), pay(1, 1000)],
  }
  const contents = ['チャイルドシート ×2', '实收金额：1430JPY', '现金 cash：1000JPY', 'QR：430JPY']
  const unfiled = findUnfiled(draft, filed)
  expect(unfiled?.contents.slice(2).sort()).toEqual(named ? contents.sort() : undefined)
  expect(unfiled?.additions ?? {}).toEqual({})
  expect(findUnfiled(pickUp([], ''), filed)).toBeNull()
})
