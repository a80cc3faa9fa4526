import { defineContext } from '@/composables/defineContext'
import type { Chat } from '../context'
import { useOrderCard } from './useOrderCard'
import { usePlaces } from './usePlaces'
import { useQuickReplies } from './useQuickReplies'

/** Places, order cards and quick replies. They belong to the page, since the "more" panel closes as it starts one. */
export const [provideCards, useCards] = defineContext('chat', (chat: Chat) => ({
  places: usePlaces(chat),
  orderCard: useOrderCard(chat),
  quickReplies: useQuickReplies(chat),
}))
