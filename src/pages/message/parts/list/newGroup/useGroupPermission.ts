import { computed, ref } from 'vue'
import { checkGroupManagePermission } from '@/api/im/groups'
import { useLatest } from '@/composables/useLatest'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { can, guard } from '@/utils/permission'
import { errorText } from '@/utils/request'

const CREATE = 'message.group.create'

/**
 * Creating a group needs both the app's right and the server's grant, which is asked for each time the page
 * is shown.
 */
export function useGroupPermission() {
  const latest = useLatest()
  const hasGroupManagePermission = ref(false)

  onShow(async () => {
    const isCurrent = latest.take()
    const reply = await attempt(checkGroupManagePermission())
    // What was granted stands: a bad connection must not close the dialog over what the user has typed.
    if (!reply.ok) console.error('[im] group permission could not be checked', errorText(reply.error))
    else if (isCurrent()) hasGroupManagePermission.value = Boolean(reply.value.data?.hasPermission)
  })

  /** Tells the user when they may not. */
  function guardCreation() {
    if (!guard(CREATE)) return false
    if (!hasGroupManagePermission.value) showToast(tr('暂无建群权限'))
    return hasGroupManagePermission.value
  }

  return {
    hasGroupManagePermission,
    canCreateGroup: computed(() => can(CREATE) && hasGroupManagePermission.value),
    guardCreation,
  }
}
