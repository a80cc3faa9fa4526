import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VyDetailRow from './vy-detail-row.vue'

it.each([
  ['成田 300 わ 10-03', true],
  ['尾張小牧　300　わ　10-03', true],
  ['沖縄301Y12-34', true],
  ['2026-12-28', true],
  ['神奈川県足柄下郡箱根町元箱根 6-18', false],
  ['千葉県富里市七栄652の1-18', false],
  ['成田空港第1ターミナルP1駐車場12B-34', false],
])('keeps "%s" on one line: %s', (value, isWhole) => {
  const row = mount(VyDetailRow, { props: { label: '', value } })
  expect(row.classes('is-whole')).toBe(isWhole)
})
