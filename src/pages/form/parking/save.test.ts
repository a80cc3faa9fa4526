import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { config } from '@vue/test-utils'
import * as device from '@/platform/location'
import { openTestPage } from '@/testing/testPage'
import SavePage from './save.vue'

test('a keystroke redraws its own card, not the uploaders or the rest of the form', async () => {
  vi.spyOn(device, 'getBestLocation').mockReturnValue(new Promise(() => {}))
  const redrawn: unknown[] = []
  config.global.mixins = [
    {
      updated(this: { $options: { __name?: string } }) {
        redrawn.push(this.$options.__name)
      },
    },
  ]
  const { wrapper } = await openTestPage(
    '/pages/form/parking/save?car_id=1',
    () => {},
    () => h(SavePage),
  )
  expect(wrapper.findAllComponents({ name: 'vy-file-upload' })).toHaveLength(2)
  redrawn.length = 0
  await wrapper.get('textarea').setValue('3F')
  expect(redrawn.filter((name) => name !== 'InputBox').sort()).toEqual(['vy-card', 'vy-field', 'vy-form-row'])
})
