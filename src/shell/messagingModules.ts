import { useImStore } from '@/store/modules/im'
import { useSupportQueueStore } from '@/store/modules/supportQueue'
import { websocket } from '@/utils/websocket'
import type { Messaging } from './messaging'

export const gatherMessaging = (): Messaging => ({
  websocket,
  im: useImStore(),
  supportQueue: useSupportQueueStore(),
})
