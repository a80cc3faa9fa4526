import { config } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { openTestPage } from '@/testing/testPage'
import SavePage from './save.vue'

test('a keystroke redraws its own control, and a scroll the menu', async () => {
  const redrawn: unknown[] = []
  config.global.mixins = [
    {
      updated(this: { $options: { __name?: string } }) {
        redrawn.push(this.$options.__name)
      },
    },
  ]
  const { wrapper } = await openTestPage(
    '/pages/form/used/save',
    () => {},
    () => h(SavePage),
  )
  expect(wrapper.findAllComponents({ name: 'ParameterControl' })).toHaveLength(149)

  redrawn.length = 0
  await wrapper.get('#section-1 input').setValue('4')
  expect(redrawn.filter((name) => name !== 'InputBox').sort()).toEqual([
    'ParameterControl',
    'vy-field',
    'vy-form-row',
  ])

  redrawn.length = 0
  vi.spyOn(wrapper.get<HTMLElement>('#section-5').element, 'offsetHeight', 'get').mockReturnValue(100)
  await wrapper.get('.content').trigger('scroll')
  expect(wrapper.get('[aria-current=true]').text()).toBe('车轮/制动')
  expect(redrawn).toEqual(['SectionMenu'])
})
