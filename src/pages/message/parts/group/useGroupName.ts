import { ref } from 'vue'
import { updateConversationName } from '@/api/im'
import { useFirstFailure } from '@/composables/useFirstFailure'
import { groupNameChecks } from '@/domain/im/group/detail'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { attempt, tellFailure } from '@/utils/attempt'
import { guard } from '@/utils/permission'
import { MANAGE_GROUP } from './useGroupPeople'
import type { Group } from './useGroupRecord'

/** The name editor, which stays open with its text until that text has been saved. */
export function useGroupName(group: Group) {
  const editingGroupName = ref(false)
  const tempGroupName = ref('')
  const findFailure = useFirstFailure()
  /** The name being saved. A double tap sends it once, but another name goes out without waiting for the reply. */
  let nameOnItsWay: string | undefined

  function startEditGroupName() {
    tempGroupName.value = group.detail.name
    editingGroupName.value = true
  }

  function cancelEditGroupName() {
    tempGroupName.value = ''
    editingGroupName.value = false
  }

  async function saveGroupName() {
    if (!guard(MANAGE_GROUP)) return
    if (!group.may.canEditGroupName) return showToast(tr('您没有权限修改群名称'))
    const name = tempGroupName.value.trim()
    const failure = findFailure(groupNameChecks, () => tempGroupName.value.trim())
    if (failure) return showToast(failure.text)
    if (name === nameOnItsWay) return
    if (name === group.detail.name && !nameOnItsWay) return cancelEditGroupName()

    nameOnItsWay = name
    const saved = await attempt(updateConversationName(group.chatId, name))
    if (nameOnItsWay === name) nameOnItsWay = undefined
    if (!saved.ok) return tellFailure(saved, tr('群聊名称修改失败'), 'network')
    group.patchDetail({ name })
    if (tempGroupName.value.trim() === name) cancelEditGroupName()
    bus.emit('im:conversation-name-updated', { conversationId: group.chatId, name })
    bus.emit('im:conversation-list-refresh')
    showToast(tr('群聊名称修改成功'), { icon: 'success' })
  }

  return { editingGroupName, tempGroupName, startEditGroupName, cancelEditGroupName, saveGroupName }
}
