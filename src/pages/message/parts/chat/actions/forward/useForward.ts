import { computed, reactive, ref, shallowRef } from 'vue'
import { getConversationList } from '@/api/im'
import { useLookup } from '@/composables/useLookup'
import { filterForwardTargets, toForwardTargets } from '@/domain/im/actions/forwarding'
import type { ImMessage } from '@/domain/im/message'
import { toggled, type Id } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { guard } from '@/utils/permission'
import type { Chat } from '../../context'
import { forwardTo } from './sending'
import { guardForward, type Selection } from './useSelection'

async function loadForwardConversations() {
  const { rows } = await getConversationList({ pageNum: 1, pageSize: 100 })
  return { rows: toForwardTargets(rows) }
}

/** The sheet that asks where messages are to go. */
export function useForward({ history }: Chat, selection: Selection) {
  const forwardKeys = shallowRef(new Set<string>())
  /** The conversations, in the order they were ticked, which is the order they are sent to. */
  const forwardSelectedIds = shallowRef<Id[]>([])
  const forwardSearchKeyword = ref('')
  const targets = useLookup(loadForwardConversations, { enabled: false })

  /** A message that is recalled while the sheet is open is left out. */
  const forwardMessages = computed(() =>
    history.messages.filter(({ key, isRecalled }) => forwardKeys.value.has(key) && !isRecalled),
  )

  async function open(messages: readonly ImMessage[]) {
    forwardKeys.value = new Set(messages.map(({ key }) => key))
    forwardSearchKeyword.value = ''
    targets.rows = []
    await targets.retry()
  }

  async function showForwardDialog(message: ImMessage) {
    if (guardForward(message)) await open([message])
  }

  async function openMultiForwardDialog() {
    if (!guard('message.forward')) return
    if (selection.selectedMessages.length === 0) return showToast(tr('请先选择消息'))
    await open(selection.selectedMessages)
  }

  function closeForwardDialog() {
    forwardKeys.value = new Set()
    forwardSelectedIds.value = []
  }

  async function confirmForward() {
    const [targetIds, messages] = [forwardSelectedIds.value, forwardMessages.value]
    if (!guard('message.forward') || targetIds.length === 0) return
    closeForwardDialog()
    selection.exitMultiForwardSelection()
    await forwardTo(targetIds, messages)
  }

  return reactive({
    forwardDialogVisible: computed(() => forwardKeys.value.size > 0),
    forwardLoading: computed(() => targets.state === 'loading'),
    forwardFailed: computed(() => targets.state === 'failed'),
    reloadForwardConversations: targets.retry,
    forwardMessages,
    forwardSelectedIds,
    forwardSearchKeyword,
    filteredForwardConversations: computed(() =>
      filterForwardTargets(targets.rows, forwardSearchKeyword.value),
    ),
    toggleForwardSelect: (id: Id) => void (forwardSelectedIds.value = toggled(forwardSelectedIds.value, id)),
    showForwardDialog,
    openMultiForwardDialog,
    closeForwardDialog,
    confirmForward,
  })
}
