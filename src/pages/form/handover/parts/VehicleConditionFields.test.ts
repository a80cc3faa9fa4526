import { expect, test } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { setLocale } from '@/locales'
import { openTestPage } from '@/testing/testPage'
import VehicleConditionFields from './VehicleConditionFields.vue'

test('a stored condition shows as the answer, also in an older wording or another language', async () => {
  setLocale('en')
  const form = reactive({ vehicle: null as string | null })
  const photos = { photo: [], damagePhoto: [], tireChassis: [], glassPhoto: [] }
  const settings = { ...photos, wholeCarGlass: 0, folder: 'up', glassLabel: '' }
  const { wrapper } = await openTestPage(
    '/update',
    () => form,
    () => h(VehicleConditionFields, { ...settings, ...form }),
  )
  const conditions = () => wrapper.get('[data-anchor=vehicle]').findAll('label.option')
  expect(conditions().map((option) => option.text())).toEqual(['Intact', 'Minor scratches', 'injuries'])

  const answers = { injuries: 'injuries', Damaged: 'Damaged', '完好 Intact': 'Intact', 異常なし: 'Intact' }
  for (const [stored, label] of Object.entries(answers)) {
    form.vehicle = stored
    await nextTick()
    const chosen = conditions().filter((option) => option.classes('is-chosen'))
    expect(chosen.map((option) => option.text())).toEqual([label])
  }
})
