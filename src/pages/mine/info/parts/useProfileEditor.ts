import { getUserProfile, updateUserProfile } from '@/api/userApi'
import { useBusy } from '@/composables/useBusy'
import { useFieldChecks } from '@/composables/useFieldChecks'
import { profileChecks, type UserProfile } from '@/domain/user/profile'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { releaseTempFile, writeTempFile } from '@/platform/files'
import { compressImageToSize, getImageInfo, type MediaSource } from '@/platform/media'
import { useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { checkEdit } from '@/utils/checked'
import { choosePicture } from '@/utils/choosePicture'
import { sendAvatar } from '../../parts/sendAvatar'
import { useProfile } from './useProfile'

const AVATAR_LIMIT = { side: 1080, kilobytes: 300 }

/** A camera photo is far larger than any avatar is shown. One that cannot be decoded goes as it is. */
async function shrink(path: string): Promise<string> {
  try {
    const { width, height } = await getImageInfo(path)
    const scale = Math.min(1, AVATAR_LIMIT.side / Math.max(width, height))
    const picture = await compressImageToSize(path, { kilobytes: AVATAR_LIMIT.kilobytes, scale })
    const smaller = await writeTempFile(picture, 'avatar.jpg')
    releaseTempFile(path)
    return smaller
  } catch {
    return path
  }
}

export function useProfileEditor() {
  const user = useUserStore()
  const { profile, opened, show, state, load } = useProfile()
  const { errors, validate } = useFieldChecks(profileChecks, () => profile.value)
  const { busy, run } = useBusy()

  function publish({ nickName, avatar }: UserProfile, message: string) {
    if (nickName !== undefined) user.SET_NICK(nickName)
    user.SET_AVATAR(avatar ?? '')
    // Should the reload fail, the values above stand.
    void attempt(user.RefreshInfo())
    showToast(message, { icon: 'success' })
  }

  const submit = () =>
    run(async () => {
      // A record that has not been read would lose what the form does not show yet.
      if (state.value !== 'ready' || !validate()) return
      const sent = { ...profile.value }
      // The avatar was stored when it was chosen.
      const { avatar: _, ...mine } = sent
      const readAgain = async () => (await getUserProfile()).data
      const edit = checkEdit(readAgain, { opened: opened.value, mine }, async (record) => {
        await updateUserProfile(record)
        return record
      })
      const { ok, value } = await attempt(edit)
      if (!ok) return
      show(value, sent)
      publish(value, tr('修改成功'))
    })

  async function changeAvatar(source: MediaSource) {
    const path = await choosePicture([source])
    if (!path) return
    const address = await sendAvatar(() => shrink(path))
    if (!address) return
    profile.value.avatar = address
    // The nickname in the form has yet to be saved.
    publish({ avatar: address }, tr('头像上传成功'))
  }

  return { profile, state, load, errors, busy, submit, changeAvatar }
}
