import type { Context, Hono } from 'hono'
import type { Tenant } from './collection.ts'
import type { Office, Session } from './office.ts'
import { refuse, type Envelope } from './reply.ts'
import { holds } from './roles.ts'
import { staff, type Staff } from './staff.ts'

export const API_ROOT = '/admin-api'

/** A permission string, any one of a list, or `SIGNED_IN`. */
export type Access = string | string[]
export const SIGNED_IN = 'signed-in'

export interface OpenCall {
  office: Office
  tenant: Tenant
  /** The `:name` segments of the path, decoded. */
  params: Record<string, string | undefined>
  query: Record<string, string | undefined>
  /** The entries of a query list, sent as `name[0]`, `name[1]`, … */
  queryList(name: string): string[]
  /** The JSON body; empty for any other, which `request` can read. */
  body: Record<string, unknown>
  request: Context['req']
}

export interface Call extends OpenCall {
  user: Staff
  session: Session
}

type Method = 'get' | 'post' | 'put' | 'delete'
type Handler<Input> = (call: Input) => Envelope | Promise<Envelope>

async function readBody(request: Context['req']): Promise<Record<string, unknown>> {
  if (!request.header('content-type')?.includes('json') || !(await request.text())) return {}
  return (await request.json().catch(() => refuse('请求参数不正确'))) ?? {}
}

async function readCall(office: Office, { req: request }: Context): Promise<OpenCall> {
  const tenantId = request.header('tenant-id')
  const query = request.query()
  return {
    office,
    tenant: tenantId ? (office.findTenant(tenantId) ?? refuse('租户不存在')) : office.defaultTenant,
    params: request.param(),
    query,
    queryList: (name) =>
      Object.entries(query).flatMap(([key, value]) => (key.startsWith(`${name}[`) ? [value] : [])),
    body: await readBody(request),
    request,
  }
}

function authenticate(office: Office, { req: request }: Context): Session {
  const session = office.findSession('accessToken', request.header('authorization')?.replace('Bearer ', ''))
  if (!session || session.expiresTime <= Date.now()) refuse('账号未登录', 401)
  if (request.header('tenant-id') !== String(session.tenantId)) refuse('您无权访问该租户的数据', 403)
  return session
}

/** Refuses the call unless its user has the access. */
function demand({ user }: Call, access: Access) {
  if (access !== SIGNED_IN && !holds(user, access)) refuse('没有该操作权限', 403)
}

export function createApi(app: Hono, office: Office) {
  const guarded = (method: Method) => (path: string, access: Access, handler: Handler<Call>) => {
    app.on(method, API_ROOT + path, async (context) => {
      const session = authenticate(office, context)
      const input = await readCall(office, context)
      const call = { ...input, session, user: staff(input.tenant).require(session.userId) }
      demand(call, access)
      return context.json(await handler(call))
    })
  }
  return {
    get: guarded('get'),
    post: guarded('post'),
    put: guarded('put'),
    delete: guarded('delete'),
    /** An endpoint that needs no session. */
    open(method: Method, path: string, handler: Handler<OpenCall>) {
      app.on(method, API_ROOT + path, async (context) =>
        context.json(await handler(await readCall(office, context))),
      )
    },
    /** For what lies outside the API root: the object store, the map services, web pages. */
    app,
    office,
  }
}

export type Api = ReturnType<typeof createApi>
