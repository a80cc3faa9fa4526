/*
 * Serves the staff lists and the signed-in user's own profile and password. Both lists share the
 * same filters, and both writes act on the session's user, so no user id is read from the body.
 */
import { SIGNED_IN, type Api } from '../core/api.ts'
import { contains, filterRows, type Filters } from '../core/filters.ts'
import { ok, page, refuse } from '../core/reply.ts'
import { describeStaff, hashPassword, staff, type Staff } from '../core/staff.ts'

const filters: Filters<Staff> = { username: contains('username'), nickname: contains('nickname') }

/** What users may change of their own record, and the name each field has in a profile. */
const profileFields = {
  nickname: 'nickName',
  phonenumber: 'phonenumber',
  email: 'email',
  sex: 'sex',
  avatar: 'avatar',
} as const

const roleNames: Record<string, string> = {
  super_admin: 'システム管理者',
  store_manager: '店舗管理者',
  reviewer: '審査者',
  driver: '配車スタッフ',
  clerk: '事務スタッフ',
  erp_viewer: 'ERP閲覧者',
}

export function userRoutes(api: Api) {
  api.get('/system/user/simple-list', SIGNED_IN, (call) =>
    ok(filterRows(staff(call.tenant).rows, filters, call).map(({ id, nickname }) => ({ id, nickname }))),
  )

  // Filtered before it is paged, so `total` counts the matches and not the whole staff.
  api.get('/system/user/page', 'system:user:query', (call) =>
    page(filterRows(staff(call.tenant).rows, filters, call).map(describeStaff), call.query),
  )

  // A role without a label shows its key: `driver` and `guest` give "配車スタッフ,guest".
  api.get('/system/user/profile/get', SIGNED_IN, ({ user }) =>
    ok(
      { ...describeStaff(user), nickName: user.nickname },
      { roleGroup: user.roles.map((key) => roleNames[key] ?? key).join(','), postGroup: user.post },
    ),
  )

  api.put('/system/user/profile/update', SIGNED_IN, ({ tenant, user, body }) => {
    // Walks the fixed list and not the body, so `roles` sent along is ignored. A missing or null
    // field keeps its value, while an empty string is stored.
    for (const [field, sentAs] of Object.entries(profileFields))
      if (body[sentAs] != null) staff(tenant).update(user.id, { [field]: String(body[sentAs]) })
    return ok()
  })

  api.put('/system/user/profile/update-password', SIGNED_IN, ({ user, body }) => {
    if (hashPassword(body.oldPassword) !== user.passwordHash) refuse('旧密码不正确')
    // `user` is the stored row, so assigning saves it. `refuse` throws before that, and an empty
    // password leaves the old hash.
    user.passwordHash = hashPassword(body.newPassword || refuse('新密码不能为空'))
    return ok()
  })
}
