/*
 * Turns a conversation's order and customer tag into what a list row can show: a status chip, a
 * tag chip, and entries for pick-up and return. The functions read just the conversation they are
 * given and yield undefined or an empty list when there is nothing to show.
 */
import { tr } from '@/locales'
import type { ImConversation } from '../conversation'
import { textOf } from '../wire'
import { isExternalGroup } from './filters'

export interface Chip {
  text: string
  color: string
}

const colors = {
  gray: '#64748b',
  orange: '#ea580c',
  blue: '#2563eb',
  green: '#16a34a',
  red: '#dc2626',
  yellow: '#ca8a04',
  indigo: '#4f46e5',
}

/**
 * A status may come as a number's digits or as a name. The match is exact, case included, so
 * 'Completed' would be shown as it came, in gray. The texts are functions so that `tr` runs when a
 * chip is made, not when the module loads.
 */
const statuses = [
  { names: ['0', 'unconfirmed'], text: () => tr('未确认'), color: colors.gray },
  { names: ['1', 'waitPickup'], text: () => tr('待取车'), color: colors.orange },
  { names: ['2', 'waitReturn'], text: () => tr('待还车'), color: colors.blue },
  { names: ['3', 'completed'], text: () => tr('已完成'), color: colors.green },
  { names: ['4', 'cancelled', 'canceled'], text: () => tr('已取消'), color: colors.red },
  { names: ['5', 'unpaid'], text: () => tr('待支付'), color: colors.yellow },
  { names: ['unknown'], text: () => tr('未知'), color: colors.gray },
]

/** A status that the app does not know is shown as it came. */
export function orderStatusChip({ orderInfo }: ImConversation): Chip | undefined {
  const status = textOf(orderInfo?.status).trim()
  if (!status) return undefined
  const known = statuses.find(({ names }) => names.includes(status))
  return { text: known?.text() ?? status, color: known?.color ?? colors.gray }
}

const tagColors = new Map([
  ['group_premium', colors.green],
  ['group_low', colors.red],
  ['group_normal', colors.blue],
])

/**
 * The map's keys are lower case, so 'GROUP_LOW' is red too; a code outside the map gets indigo.
 */
export const customerTagColor = (code: string) => tagColors.get(code.toLowerCase()) ?? colors.indigo

export function customerTagChip(chat: ImConversation): Chip | undefined {
  const text = chat.customerTagName.trim()
  if (!text || !isExternalGroup(chat)) return undefined
  const code = chat.customerTagCode.trim()
  // A tag without a code is gray, which keeps it apart from one whose code is merely not in the
  // map.
  return { text, color: code ? customerTagColor(code) : colors.gray }
}

/**
 * '2024-05-06 07:08:09' becomes '05-06 07:08'. Text of another shape, such as one with a 'T'
 * between date and time, passes through unchanged.
 */
const formatConversationOrderTime = (time: unknown) =>
  textOf(time).replace(/^\d{4}-(\d\d-\d\d)\s+(\d\d:\d\d).*/s, '$1 $2')

/**
 * Gives a list of one or none, so that the caller can spread it. A leg with a time but no address
 * shows '-' for the address; one with neither is left out.
 */
function leg(kind: 'pickup' | 'return', label: string, place: unknown, when: unknown) {
  const [address, time] = [textOf(place).trim(), formatConversationOrderTime(when)]
  return address || time ? [{ kind, label, address: address || '-', time }] : []
}

/** Where and when the order's car is picked up and returned. */
export const getConversationOrderMetaItems = ({ orderInfo }: ImConversation) =>
  orderInfo
    ? [
        ...leg('pickup', tr('取'), orderInfo.getAddress, orderInfo.startTime),
        ...leg('return', tr('还'), orderInfo.returnAddress, orderInfo.endTime),
      ]
    : []
