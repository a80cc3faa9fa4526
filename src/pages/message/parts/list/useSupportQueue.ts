import { computed, ref, watch } from 'vue'
import { claimSupportConversation } from '@/api/im/support'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLatest } from '@/composables/useLatest'
import { maySeeSupportQueue, type SupportQueueItem } from '@/domain/im/supportQueue'
import { isSameId } from '@/domain/im/wire'
import type { Id } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { onHide, onShow, onUnload, usePage, whenNavigationsSettle } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { useSupportQueueStore } from '@/store/modules/supportQueue'
import { useUserStore } from '@/store/modules/user'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { goChat } from './rowActions'
import { useReloads } from './useReloads'

function openClaimed({ conversationId: id, conversationName, orderId }: SupportQueueItem) {
  const name = conversationName || tr('客服会话')
  goChat(useImStore().findConversation(id) ?? { id, type: 'direct', name, members: [], orderId })
}

export function useSupportQueue(refreshConversations: () => Promise<void>) {
  const im = useImStore()
  const queue = useSupportQueueStore()
  /** An administrator's role alone shows the queue, but opens it no more than a server that has refused it. */
  const isOpen = computed(() => queue.enabled && maySeeSupportQueue(useUserStore()))
  const { isVisible } = usePage()
  const latest = useLatest()
  const loading = ref(false)
  const claimingId = ref<Id>()

  async function loadSupportQueue({ showError = false } = {}) {
    if (!isOpen.value) return
    const isCurrent = latest.take()
    loading.value = true
    const { error } = await queue.fetchQueue()
    if (!isCurrent()) return
    loading.value = false
    if (error && showError && isOpen.value) showToast(tr('加载待接入会话失败'))
  }

  async function refreshSupportQueue() {
    if (loading.value) return
    bus.emit('supportQueue:force-refresh')
    await loadSupportQueue({ showError: true })
  }

  async function claim(item: SupportQueueItem) {
    const claimed = await attempt(claimSupportConversation(item.conversationId))
    if (!claimed.ok) {
      tellFailure(claimed, tr('接入失败'))
      return void loadSupportQueue()
    }
    await queue.fetchQueue()
    await refreshConversations()
    await loadSupportQueue()
    // If the user has left the list meanwhile, or just tapped another chat, the conversation waits for them there.
    await whenNavigationsSettle()
    if (isVisible.value) openClaimed(item)
    showToast(tr('接入成功'), { icon: 'success' })
  }

  async function claimSupport(item: SupportQueueItem) {
    if (!guard('message.support.claim') || !item.conversationId || claimingId.value) return
    claimingId.value = item.conversationId
    await claim(item).finally(() => (claimingId.value = undefined))
  }

  /** Who has left the queue may be this user's: claimed on another device, or by a claim whose answer was lost. */
  async function listClaimed(gone: SupportQueueItem[]) {
    const own = await Promise.all(gone.map(im.ensureConversationExists))
    if (own.some(Boolean)) await refreshConversations()
  }

  watch(
    () => queue.items,
    (items, before) => {
      const isWaiting = ({ conversationId }: SupportQueueItem) =>
        items.some((item) => isSameId(item.conversationId, conversationId))
      const gone = before.filter((item) => !isWaiting(item))
      // A queue that was refused or reset is empty too.
      if (queue.initialized && isOpen.value) void listClaimed(gone)
    },
  )
  useReloads(loadSupportQueue)
  useAppEvent('im:conversation-list-refresh', () => void loadSupportQueue())
  onShow(() => bus.emit('supportQueue:page-visibility', true))
  for (const onLeave of [onHide, onUnload]) onLeave(() => bus.emit('supportQueue:page-visibility', false))

  return { queue, isOpen, loading, claimingId, refreshSupportQueue, claimSupport }
}
