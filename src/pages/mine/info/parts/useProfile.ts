import { ref } from 'vue'
import { getUserProfile } from '@/api/userApi'
import type { UserProfile } from '@/domain/user/profile'
import { toText } from '@/domain/values'
import { onLoad } from '@/platform/pages'
import { DEFAULT_AVATAR, useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'

/** The user's record on the server; until it has come, what the phone knows of them. */
export function useProfile() {
  const user = useUserStore()
  // The built-in picture is nobody's avatar, and must not be saved as one.
  const fromStore = () => ({ nickName: user.nick, avatar: user.avatar === DEFAULT_AVATAR ? '' : user.avatar })

  const profile = ref<UserProfile>({ phonenumber: '', email: '', sex: '', ...fromStore() })
  const roleGroup = ref('')
  const postGroup = ref('')

  onLoad(async () => {
    const { value: reply } = await attempt(getUserProfile())
    if (!reply?.data) return
    profile.value = reply.data
    roleGroup.value = toText(reply.roleGroup)
    postGroup.value = toText(reply.postGroup)
  })

  return { profile, roleGroup, postGroup, fromStore }
}
