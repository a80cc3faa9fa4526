import { required, type FieldChecks } from '@/domain/checks'
import { tr } from '@/locales'

/** The editor sends the record back whole, with whatever further fields the server included. */
export interface UserProfile extends Record<string, unknown> {
  nickName?: string
  phonenumber?: string
  email?: string
  /** "0" male, "1" female. */
  sex?: string
  avatar?: string | null
  createTime?: string
}

/** The server names its own uploads by a path below the API root. */
export const resolveAvatar = (avatar: string | null | undefined, baseUrl: string) =>
  avatar?.startsWith('/profile') ? baseUrl + avatar : avatar || ''

const CHINESE_MOBILE = /^1[3-9]\d{9}$/
const EMAIL = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/

export const profileChecks: FieldChecks<UserProfile> = {
  nickName: [required('nickName', () => tr('用户昵称不能为空'))],
  phonenumber: [
    required('phonenumber', () => tr('手机号码不能为空')),
    {
      fails: ({ phonenumber = '' }) => !CHINESE_MOBILE.test(phonenumber),
      text: () => tr('请输入正确的手机号码'),
    },
  ],
  email: [
    required('email', () => tr('邮箱地址不能为空')),
    { fails: ({ email = '' }) => !EMAIL.test(email), text: () => tr('请输入正确的邮箱地址') },
  ],
}
