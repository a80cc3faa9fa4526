import { expect, test } from 'vitest'
import { blankPickUp } from './pickUp'
import { findUnfiled } from './unfiled'

const photo = (name: string) => `https://store/images/up/${name}.jpg`
const pickUp = (photos: string[], remark: string) => ({ ...blankPickUp(null), photo: photos, remark })

test('a photo that the server signs anew is no other, and a remark is added to the one filed', () => {
  const record = pickUp([`${photo('a')}?sign=2`], '钥匙两把')
  expect(findUnfiled(pickUp([photo('a')], '两把'), record)).toBeNull()
  expect(findUnfiled(pickUp([photo('a'), photo('b')], '左门有划痕'), record)?.additions).toEqual({
    photo: [...record.photo, photo('b')],
    remark: '钥匙两把\n左门有划痕',
  })
})
