import { expect, it } from 'vitest'
import { getContact, getContactOrOwnApp, stripMarkup } from './contact'
import { formatDateLabel, groupByDay, taskClock } from './dayGroups'
import { buildCustomerPackageOut, packageOutTxt } from './equipment'
import { DEFAULT_PDF_LOGO, getPdfLogoByOrderSource } from './pdfLogo'
import { leaseDays } from './record'

it('starts a new day group whenever the day changes', () => {
  const groups = groupByDay([
    { executeTime: '2024-05-03 09:00:00' },
    { startTime: '2024-05-03 14:30:00' },
    { endTime: '2024-05-04 10:00:00' },
    { executeTime: '2024-05-03' },
    {},
  ])
  expect(groups.map(({ day, list }) => [formatDateLabel(day), ...list.map(taskClock)])).toEqual([
    ['05-03 周五', '09:00', '10:00'],
    ['05-04 周六', '10:00'],
    ['05-03 周五', '--:--'],
    ['日期未知', '10:00'],
  ])
  expect(new Set(groups.map(({ key }) => key)).size).toBe(4)
})

it.each([
  ['2024-05-05 09:00:00', 2],
  ['2024-05-05 10:30:00', 3],
  [undefined, undefined],
])('a lease from 3 May, 10:00 to %s lasts %s days', (endTime, days) => {
  expect(leaseDays({ startTime: '2024-05-03 10:00:00', endTime })).toBe(days)
})

it.each([
  ['ETC,1; Child seat,2;', ['ETC', 'Child seat']],
  ['ETC,,Child seat', ['ETC', 'Child seat']],
  [';', []],
  [',2;GPS', [',2', 'GPS']],
])('the equipment text "%s" names %j', (text, tags) => {
  expect(packageOutTxt(text)).toEqual(tags)
})

it('lists only the preselected equipment that has a name and a quantity', () => {
  const lines = [
    { name: 'ETC', quantity: '2' },
    { name: 'GPS', quantity: 0 },
    { quantity: 1 },
    { equipmentId: 7, quantity: 1 },
  ]
  expect(buildCustomerPackageOut(lines)).toBe('ETCx2,7x1')
})

it('names our own app as a contact channel in the order detail alone', () => {
  expect([6, '2', 7].map((code) => getContactOrOwnApp(code).label)).toEqual(['自用APP', '-', '-'])
  expect([6, '2', null].map((code) => getContact(code)?.label)).toEqual([undefined, 'WhatsApp', undefined])
})

it('copies contact details without their markup', () => {
  expect(stripMarkup('<a href="x">mei</a>&NBSP;@mail.example||\n')).toBe('mei@mail.example')
})

it('prints the logo of the brand that was booked', () => {
  expect(['5', 9, 4, null].map(getPdfLogoByOrderSource)).toEqual([
    '/static/brandLogo/sorlan.png',
    '/static/brandLogo/bexun.jpg',
    DEFAULT_PDF_LOGO,
    DEFAULT_PDF_LOGO,
  ])
})
