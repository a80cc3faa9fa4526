import { ref, shallowRef } from 'vue'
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
  /** The profile without what was typed or uploaded since. */
  const opened = shallowRef({ ...profile.value })

  /** `before` is the form as it was when the record was sent or asked for: what was typed or uploaded since stays. */
  function show(record: UserProfile, before = opened.value) {
    const edits = Object.entries(profile.value).filter(([field, value]) => value !== before[field])
    profile.value = { ...record, ...Object.fromEntries(edits) }
    opened.value = record
  }

  const { state, load } = useRecordLoad(getUserProfile, ({ data, ...groups }) => {
    if (!data) throw new Error('The reply holds no profile')
    show(data)
    roleGroup.value = toText(groups.roleGroup)
    postGroup.value = toText(groups.postGroup)
  })
  onLoad(load)

  return { profile, opened, show, roleGroup, postGroup, fromStore, state, load }
}
