/*
 * Serves sign-in, token renewal, registration and sign-out, with the sessions kept in the shared
 * office. A client that knows just its account asks for its tenant first, then logs in with that
 * id in the `tenant-id` header.
 */
import { SIGNED_IN, type Api, type OpenCall } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { describeStaff, hashPassword, newStaff, staff } from '../core/staff.ts'

const BAD_CREDENTIALS = '登录失败，账号密码不正确'

const findAccount = (tenant: Tenant, { username, password }: OpenCall['body']) =>
  staff(tenant).rows.find(
    (user) => user.username === username && user.passwordHash === hashPassword(password),
  )

export function authRoutes(api: Api) {
  api.open('post', '/system/auth/resolve-tenant', ({ office, body }) => {
    // The first tenant with a matching account wins. A wrong password gets the same reply as an
    // unknown name.
    const tenant = office.tenants.find((candidate) => findAccount(candidate, body)) ?? refuse(BAD_CREDENTIALS)
    return ok({ tenantId: tenant.id })
  })

  api.open('post', '/system/auth/login', ({ office, tenant, body, request }) => {
    // Checked here because a call without the header is otherwise given the default tenant.
    if (!request.header('tenant-id')) refuse('请求的租户标识未传递')
    const user = findAccount(tenant, body) ?? refuse(BAD_CREDENTIALS)
    return ok(office.openSession(tenant.id, user.id))
  })

  api.open('post', '/system/auth/refresh-token', ({ office, tenant, query }) => {
    const session = office.findSession('refreshToken', query.refreshToken)
    // Also catches an unknown token, whose missing session has no tenant id to match. Expiry is
    // not checked, so an expired session can be renewed.
    if (session?.tenantId !== tenant.id) refuse('无效的刷新令牌', 401)
    return ok(office.renewSession(session))
  })

  api.open('post', '/system/auth/register', ({ office, tenant, body: { username, password } }) => {
    if (typeof username !== 'string' || typeof password !== 'string' || !username || !password)
      refuse('账号和密码不能为空')
    // A name taken in any tenant is refused, as `resolve-tenant` finds the tenant by the account
    // alone.
    if (office.tenants.some((other) => staff(other).rows.some((user) => user.username === username)))
      refuse('用户账号已经存在')
    return ok({ userId: staff(tenant).insert(newStaff(username, password)).id })
  })

  api.get('/system/auth/get-permission-info', SIGNED_IN, ({ user }) =>
    ok({
      user: describeStaff(user),
      roles: user.roles,
      permissions: user.permissions,
      menus: user.menuIds.map((id) => ({ id, children: [] })),
    }),
  )

  api.post('/system/auth/logout', SIGNED_IN, ({ office, session }) => ok(office.sessions.delete(session)))
}
