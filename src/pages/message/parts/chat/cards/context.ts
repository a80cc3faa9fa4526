import { defineContext } from '@/composables/defineContext'
import type { Chat } from '../context'
import { useOrderCard } from './useOrderCard'
import { usePlaces } from './usePlaces'
import { useQuickReplies } from './useQuickReplies'

/** Places, order cards and quick replies. The more panel starts them, and is gone before they end. */
export const [provideCards, useCards] = defineContext('chat', (chat: Chat) => ({
  places: usePlaces(chat),
  orderCard: useOrderCard(chat),
  quickReplies: useQuickReplies(chat),
}))
