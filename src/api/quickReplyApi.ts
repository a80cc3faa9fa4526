import type { QuickReply, QuickReplyCategory } from '@/domain/im/chat/quickReply'
import type { Id } from '@/domain/values'
import { http } from '@/utils/request'

export const getQuickReplyCategories = () => http.page<QuickReplyCategory>('/app/quickReply/categoryList')

export const getQuickReplyList = (params: { categoryId?: Id; title?: string } = {}) =>
  http.page<QuickReply>('/app/quickReply/list', { params })
