/*
 * Pins how the used-car form is saved and checked, and how a scroll offset finds its section. The
 * tests run on the real section list, so adding, removing or sharing a control changes the first
 * one's numbers.
 */
import { expect, it } from 'vitest'
import { firstFailure } from '@/domain/checks'
import {
  photoSlots,
  sectionAt,
  toUsedCarParameters,
  usedCarChecks,
  usedCarSections,
  type CarPhotos,
} from './sheet'

/**
 * Each photo's address is its position's name, so the saved list reveals its order.
 */
const photos = Object.fromEntries(photoSlots().map(({ position }) => [position, position]))

it('has 149 controls, three pairs of which share a field', () => {
  // Only second and later occurrences of a field survive the `indexOf` filter below.
  const fields = usedCarSections().flatMap(({ controls }) => controls.map(({ field }) => field))
  expect(fields).toHaveLength(149)
  expect(fields.filter((field, index) => fields.indexOf(field) !== index)).toEqual([
    'engineModel',
    'maxTorqueRpm',
    'leatherSteeringWheel',
  ])
})

it('saves the photos in their own order, and nothing that was not touched', () => {
  expect(toUsedCarParameters(undefined, photos, {})).toStrictEqual({
    carPhoto: ['front', 'tail', 'left', 'right', 'left_front', 'right_front', 'left_tail', 'right_tail'],
  })
})

it('saves entries as typed, but for the converted ones and the labels of choices', () => {
  // These must come back unchanged: "2ZR" because its controls do not convert, "多连杆" because a
  // converting control finds no leading number in it.
  const kept = {
    price: '120',
    engineModel: '2ZR',
    absAntiLock: '0',
    rearSuspensionType: '多连杆',
    driveMode: 3,
  }
  const entries = { ...kept, gearNumber: ' 6AT', frontSuspensionType: '' }
  expect(toUsedCarParameters('12', photos, entries)).toStrictEqual({
    ...kept,
    carId: '12',
    carPhoto: expect.any(Array),
    gearNumber: 6,
    frontSuspensionType: '',
    driveModeLabel: '四驱',
  })
})

it('wants all eight photos', () => {
  const hasEveryPhoto = (held: CarPhotos) => !firstFailure(usedCarChecks, held)
  expect(hasEveryPhoto(photos)).toBe(true)
  for (const position of Object.keys(photos)) expect(hasEveryPhoto({ ...photos, [position]: '' })).toBe(false)
})

it('finds the section a little below the top of the content', () => {
  const spans = [
    { top: 60, bottom: 200 },
    { top: 210, bottom: 400 },
  ]
  // The probe lies 50 below the offset and a section's bottom is exclusive: 149 probes 199, inside
  // the first, while 150 probes 200, in the gap.
  expect([0, 149, 150, 160, 350].map((top) => sectionAt(top, spans))).toEqual([0, 0, undefined, 1, undefined])
})
