import { ref } from 'vue'
import { getUserProfile } from '@/api/userApi'
import { useRecordLoad } from '@/composables/useRecordLoad'
import type { UserProfile } from '@/domain/user/profile'
import { toText } from '@/domain/values'
import { onLoad } from '@/platform/pages'
import { DEFAULT_AVATAR, useUserStore } from '@/store'

/** The user's record on the server; until it has come, what the phone knows of them. */
export function useProfile() {
  const user = useUserStore()
  // The built-in picture is nobody's avatar, and must not be saved as one.
  const fromStore = () => ({ nickName: user.nick, avatar: user.avatar === DEFAULT_AVATAR ? '' : user.avatar })

  const profile = ref<UserProfile>({ phonenumber: '', email: '', sex: '', ...fromStore() })
  const roleGroup = ref('')
  const postGroup = ref('')
  const shown = { ...profile.value }

  const { state, load } = useRecordLoad(getUserProfile, ({ data, ...groups }) => {
    if (!data) throw new Error('The reply holds no profile')
    // What was typed or uploaded while the record was on its way stays.
    const edits = Object.entries(profile.value).filter(([field, value]) => value !== shown[field])
    profile.value = { ...data, ...Object.fromEntries(edits) }
    roleGroup.value = toText(groups.roleGroup)
    postGroup.value = toText(groups.postGroup)
  })
  onLoad(load)

  return { profile, roleGroup, postGroup, fromStore, state, load }
}
