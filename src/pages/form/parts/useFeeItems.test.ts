import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { ProjectItem } from '@/domain/handover/types'
import { useFeeItems } from './useFeeItems'

it('brings back what was typed into a fee when it is ticked again, but for what it must start with', () => {
  const rent: ProjectItem = { label: 'Rent', projectType: 0, projectContent: '', projectMoney: '' }
  const items = ref<ProjectItem[]>([])
  const { change, toggle } = useFeeItems(items)
  toggle(rent)
  change(rent, { projectContent: 'One day more', projectMoney: '5000' })
  toggle(rent)
  expect(items.value).toEqual([])
  toggle(rent)
  expect(items.value).toEqual([{ ...rent, projectContent: 'One day more', projectMoney: '5000' }])
  toggle(rent)
  toggle(rent, { projectMoney: 700 })
  expect(items.value).toEqual([{ ...rent, projectContent: 'One day more', projectMoney: 700 }])
})
