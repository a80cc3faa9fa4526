import { defineContext } from '@/composables/defineContext'
import { useGroupRecord } from './useGroupRecord'
import { useGroupSettings } from './useGroupSettings'

export const [provideGroup, useGroup] = defineContext('group management', () => {
  const group = useGroupRecord()
  return { group, settings: useGroupSettings(group) }
})
