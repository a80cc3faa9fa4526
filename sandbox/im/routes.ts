/*
 * Hands one `Api` to each messaging feature in turn, so that the caller sets them all up with a
 * single call. Nothing is returned; a feature adds its routes to the object itself.
 */
import type { Api } from '../core/api.ts'
import { conversationRoutes } from './conversationRoutes.ts'
import { favoriteRoutes } from './favoriteRoutes.ts'
import { groupRoutes } from './groupRoutes.ts'
import { chatMediaRoutes } from './media.ts'
import { messageRoutes } from './messageRoutes.ts'
import { orderConversationRoutes } from './orderRoutes.ts'
import { quickReplyRoutes } from './quickReplies.ts'
import { supportRoutes } from './supportRoutes.ts'

export function messagingRoutes(api: Api) {
  orderConversationRoutes(api)
  conversationRoutes(api)
  groupRoutes(api)
  messageRoutes(api)
  favoriteRoutes(api)
  quickReplyRoutes(api)
  supportRoutes(api)
  chatMediaRoutes(api)
}
