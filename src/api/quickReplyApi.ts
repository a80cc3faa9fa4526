import type { QuickReply, QuickReplyCategory } from '@/domain/im/chat/quickReply'
import type { Id } from '@/domain/values'
import { requestPage } from '@/utils/request'

export const getQuickReplyCategories = () =>
  requestPage<QuickReplyCategory>({ url: '/app/quickReply/categoryList' })

export const getQuickReplyList = (params: { categoryId?: Id; title?: string } = {}) =>
  requestPage<QuickReply>({ url: '/app/quickReply/list', params })
