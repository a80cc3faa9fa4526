import { computed, reactive, ref, shallowReactive, watch } from 'vue'
import { canForwardMessage } from '@/domain/im/actions/rules'
import type { ImMessage } from '@/domain/im/message'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { useBackDismiss } from '@/platform/pages'
import { can, guard } from '@/utils/permission'
import type { Chat } from '../../context'

/** Whether the message may be forwarded; if not, a toast says why. */
export function guardForward(message: ImMessage): boolean {
  if (!guard('message.forward')) return false
  if (canForwardMessage(message, can)) return true
  showToast(tr('该消息暂不支持转发'))
  return false
}

/** Multi-select mode: several messages, to be forwarded or saved together. */
export function useSelection({ history, scroll, composer }: Chat) {
  const multiForwardMode = ref(false)
  /** A reactive set, so that a tick redraws only its own row. */
  const selectedKeys = shallowReactive(new Set<string>())

  const isForwardMessageSelected = ({ key }: ImMessage) => selectedKeys.has(key)

  /** In the order of the list, and without those recalled since. */
  const selectedMessages = computed(() =>
    history.messages.filter(
      (message) => isForwardMessageSelected(message) && canForwardMessage(message, can),
    ),
  )

  function toggleForwardMessageSelection(message: ImMessage) {
    if (!selectedKeys.delete(message.key) && canForwardMessage(message, can)) selectedKeys.add(message.key)
  }

  function startMultiForwardSelection(message: ImMessage) {
    if (!guardForward(message)) return
    composer.closeAccessoryPanels()
    multiForwardMode.value = true
    selectedKeys.add(message.key)
  }

  function exitMultiForwardSelection() {
    multiForwardMode.value = false
    selectedKeys.clear()
  }
  useBackDismiss(multiForwardMode, exitMultiForwardSelection)
  watch(multiForwardMode, scroll.holdArrivals)

  return reactive({
    multiForwardMode,
    selectedMessages,
    isForwardMessageSelected,
    toggleForwardMessageSelection,
    startMultiForwardSelection,
    exitMultiForwardSelection,
  })
}

export type Selection = ReturnType<typeof useSelection>
