import { computed, reactive, shallowRef } from 'vue'
import { foldConversation, markConversation, muteConversation, updateConversationCustomerTag } from '@/api/im'
import { customerTagFields, type GroupDetail } from '@/domain/im/group/detail'
import { spaced, tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { useImStore } from '@/store/modules/im'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { MANAGE_GROUP } from './useGroupPeople'
import type { Group } from './useGroupRecord'

interface Change {
  setting: 'customerTag' | 'mute' | 'mark' | 'fold'
  fields: Partial<GroupDetail>
  send: () => Promise<unknown>
  successText: string
  failureText: string
  /** The setting decides whether the group counts towards the unread total. */
  recounts?: boolean
}

/** The tag and the three switches. One change is saved at a time; it shows at once and is stored once confirmed. */
export function useGroupSettings(group: Group) {
  const im = useImStore()
  const { chatId } = group
  const saving = shallowRef<Change>()
  const shown = computed<GroupDetail>(() => ({ ...group.detail, ...saving.value?.fields }))

  const mayChange = () => !saving.value && guard(MANAGE_GROUP)

  async function save(change: Change) {
    saving.value = change
    const saved = await attempt(change.send())
    if (saved.ok) {
      group.patchDetail(change.fields)
      bus.emit('im:conversation-settings-updated', { conversationId: chatId, ...change.fields })
      bus.emit('im:conversation-list-refresh')
      if (change.recounts) await im.refreshUnreadCount()
      showToast(change.successText)
    } else tellFailure(saved, change.failureText, 'network')
    saving.value = undefined
  }

  /** A tap on the group's own tag removes it. */
  async function setConversationCustomerTag(value: number) {
    if (!mayChange()) return
    if (!group.may.canEditGroupName) return showToast(tr('您没有权限设置群标签'))
    if (!group.canShowCustomerTagSetting) return showToast(tr('仅客户群支持设置群标签'))
    const tapped = group.tagOptions.rows.find((option) => option.value === value)
    if (!tapped) return showToast(tr('群标签配置不存在'))
    const isRemoval = value === group.detail.customerTag
    const fields = customerTagFields(isRemoval ? undefined : tapped)
    await save({
      setting: 'customerTag',
      fields,
      send: () => updateConversationCustomerTag(chatId, fields.customerTag),
      successText: isRemoval ? tr('已移除群标签') : spaced(tr('已设为'), tapped.text),
      failureText: tr('设置群标签失败'),
    })
  }

  async function handleConversationMuteChange(isMuted: boolean) {
    if (!mayChange()) return
    await save({
      setting: 'mute',
      fields: { isMuted },
      send: () => muteConversation(chatId, isMuted),
      successText: isMuted ? tr('已开启免打扰') : tr('已关闭免打扰'),
      failureText: tr('设置免打扰失败'),
      recounts: true,
    })
  }

  async function handleConversationMarkChange(isMarked: boolean) {
    if (!mayChange()) return
    await save({
      setting: 'mark',
      fields: { isMarked },
      send: () => markConversation(chatId, isMarked),
      successText: isMarked ? tr('已标记群聊') : tr('已取消群标记'),
      failureText: tr('设置群标记失败'),
    })
  }

  async function handleConversationFoldChange(isFolded: boolean) {
    if (!mayChange()) return
    if (isFolded && !group.isCustomerGroup) return showToast(tr('仅外部群支持折叠群聊'))
    await save({
      setting: 'fold',
      fields: { isFolded },
      send: () => foldConversation(chatId, isFolded),
      successText: isFolded ? tr('已折叠群聊') : tr('已取消折叠'),
      failureText: tr('设置折叠群聊失败'),
      recounts: true,
    })
  }

  return reactive({
    shown,
    updating: computed(() => saving.value?.setting),
    setConversationCustomerTag,
    handleConversationMuteChange,
    handleConversationMarkChange,
    handleConversationFoldChange,
  })
}
