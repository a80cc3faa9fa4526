/*
 * Holds the rules for changing a password and for registering. Password rules are grouped by
 * field, registration rules form one list in which a rule can name the field it belongs to.
 */
import { onlyIf, required, type Check, type FieldChecks } from '@/domain/checks'
import { tr } from '@/locales'

export interface PasswordChange {
  oldPassword: string
  newPassword: string
  confirmPassword: string
}

/**
 * Each rule receives the whole form, not just its field's value, which is how the confirmation can
 * be compared with the new password.
 */
export const passwordChecks: FieldChecks<PasswordChange> = {
  oldPassword: [required('oldPassword', () => tr('旧密码不能为空'))],
  newPassword: [
    required('newPassword', () => tr('新密码不能为空')),
    {
      // Both bounds pass: 6 and 20 are accepted, 5 and 21 are not.
      fails: ({ newPassword: { length } }) => length < 6 || length > 20,
      text: () => tr('长度在 6 到 20 个字符'),
    },
  ],
  confirmPassword: [
    required('confirmPassword', () => tr('确认密码不能为空')),
    { fails: (form) => form.confirmPassword !== form.newPassword, text: () => tr('两次输入的密码不一致') },
  ],
}

export interface Registration {
  username: string
  password: string
  confirmPassword: string
  /** The captcha's answer and identifier; both empty while there is no captcha. */
  code: string
  uuid: string
}

/**
 * The captcha switch travels with the form because a rule sees nothing else.
 */
export const registrationChecks: Check<Registration & { captchaEnabled: boolean }>[] = [
  required('username', () => tr('请输入您的账号')),
  required('password', () => tr('请输入您的密码')),
  required('confirmPassword', () => tr('请再次输入您的密码')),
  {
    fails: (form) => form.password !== form.confirmPassword,
    text: () => tr('两次输入的密码不一致'),
    anchor: 'confirmPassword',
  },
  onlyIf(
    (form) => form.captchaEnabled,
    required('code', () => tr('请输入验证码')),
  ),
]
