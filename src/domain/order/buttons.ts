import { tr } from '@/locales'
import { isPickUp, OrderStatus, TaskType, type RentalOrder } from './record'

export type TaskAction = 'grab' | 'plate' | 'driver' | 'handover'

/**
 * Which buttons a card carries: those of the pool, those of a dispatcher's own list, or the handover
 * alone (for a user who gained the right to operate orders after the list was opened).
 */
export type ButtonSet = 'pool' | 'manage' | 'handover'

interface ButtonRule {
  action: TaskAction
  label: (task: RentalOrder) => string
  on: (task: RentalOrder) => boolean
  enabled: (task: RentalOrder) => boolean
}

const { unconfirmed, awaitingPickUp, awaitingReturn } = OrderStatus

const isReturn = (task: RentalOrder) => task.orderType === TaskType.return
const isNotPickUp = (task: RentalOrder) => !isPickUp(task)
const beforePickUp = ({ status }: RentalOrder) => status === unconfirmed || status === awaitingPickUp
const beforeReturn = (task: RentalOrder) => beforePickUp(task) || task.status === awaitingReturn

const confirmPickUp: ButtonRule = {
  action: 'handover',
  label: () => tr('确认取车'),
  on: isPickUp,
  enabled: ({ status }) => status === awaitingPickUp,
}

const confirmReturn: ButtonRule = {
  action: 'handover',
  label: () => tr('确认还车'),
  on: isNotPickUp,
  enabled: ({ status }) => status === awaitingReturn,
}

const rules: Record<ButtonSet, ButtonRule[]> = {
  pool: [
    {
      action: 'grab',
      label: () => tr('取车接单'),
      on: isPickUp,
      enabled: (task) => beforePickUp(task) && task.userId === null,
    },
    {
      action: 'grab',
      label: () => tr('还车接单'),
      on: isReturn,
      enabled: (task) => beforeReturn(task) && task.returnUserId === null,
    },
  ],
  manage: [
    {
      action: 'plate',
      label: ({ status }) => (status === unconfirmed ? tr('车牌确认') : tr('修改车牌')),
      on: isPickUp,
      enabled: beforePickUp,
    },
    { action: 'driver', label: () => tr('司机指定'), on: isPickUp, enabled: beforePickUp },
    { action: 'driver', label: () => tr('司机指定'), on: isNotPickUp, enabled: beforeReturn },
    confirmPickUp,
    confirmReturn,
  ],
  handover: [confirmPickUp, { ...confirmReturn, on: isReturn }],
}

export const taskButtons = (task: RentalOrder, set: ButtonSet) =>
  rules[set]
    .filter(({ on }) => on(task))
    .map(({ action, label, enabled }) => ({ action, label: label(task), enabled: enabled(task) }))
