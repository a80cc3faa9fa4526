import type { Ref } from 'vue'
import { changeFee, findFee } from '@/domain/handover/returnCar'
import type { ProjectItem } from '@/domain/handover/types'

/** The ticked fee items of a form. What was typed into one comes back when it is ticked again. */
export function useFeeItems(items: Ref<ProjectItem[]>) {
  const unticked = new Map<number, ProjectItem>()

  const itemOf = ({ projectType }: ProjectItem) => findFee(items.value, projectType)

  const change = ({ projectType }: ProjectItem, fields: Partial<ProjectItem>) =>
    (items.value = changeFee(items.value, projectType, fields))

  /** `fields` holds what a newly ticked item starts with, whatever was typed before. */
  function toggle(row: ProjectItem, fields?: Partial<ProjectItem>) {
    const ticked = itemOf(row)
    if (ticked) {
      unticked.set(row.projectType, ticked)
      items.value = items.value.filter((item) => item !== ticked)
    } else {
      items.value = [...items.value, { ...row, ...unticked.get(row.projectType), ...fields }]
    }
  }

  return { itemOf, change, toggle }
}
