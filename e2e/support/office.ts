import { API_ROOT } from '../../sandbox/core/api.ts'
import type { Row } from '../../sandbox/core/collection.ts'
import { CONTROL_ROOT } from '../../sandbox/core/control.ts'
import type { Session } from '../../sandbox/core/office.ts'
import type { Envelope } from '../../sandbox/core/reply.ts'
import type { Rights } from '../../sandbox/core/roles.ts'
import { demoAccounts, demoPassword, loginName, type AccountName } from '../../sandbox/core/staff.ts'
import { ChatServer } from './chat.ts'

type AnyRow = Row & Record<string, unknown>

async function send<Data>(root: string, route: string, body?: unknown, headers = {}): Promise<Data> {
  const [method, path] = route.split(' ')
  const response = await fetch(root + path, {
    method,
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(body),
  })
  const reply: Envelope = await response.json()
  if (reply.code !== 0) throw new Error(`${route} answered ${reply.code}: ${reply.msg}`)
  return reply.data as Data
}

/** One test's own tenant of the local back office. */
export class TestOffice {
  readonly chat = new ChatServer(this)

  private constructor(
    readonly origin: string,
    readonly tenantId: number,
  ) {}

  static async create(origin: string) {
    return new TestOffice(origin, await send(origin + CONTROL_ROOT, 'POST /tenants'))
  }

  control<Data>(route: string, body?: unknown) {
    return send<Data>(`${this.origin}${CONTROL_ROOT}/tenants/${this.tenantId}`, route, body)
  }

  private send<Data>(route: string, body?: unknown, headers = {}) {
    return send<Data>(this.origin + API_ROOT, route, body, { 'tenant-id': this.tenantId, ...headers })
  }

  credentials(account: AccountName) {
    return { username: loginName(account, this.tenantId), password: demoPassword }
  }

  login(account: AccountName) {
    return this.send<Session>('POST /system/auth/login', this.credentials(account))
  }

  /** A real call such as "PUT /car/order/update", made as that account; resolves the reply's `data`. */
  async call<Data = unknown>(account: AccountName, route: string, body?: unknown) {
    const { accessToken } = await this.login(account)
    return this.send<Data>(route, body, { authorization: `Bearer ${accessToken}` })
  }

  rows<Item = AnyRow>(collection: string) {
    return this.control<Item[]>(`GET /rows/${collection}`)
  }

  insert<Item = AnyRow>(collection: string, rows: object[]) {
    return this.control<Item[]>(`POST /rows/${collection}`, rows)
  }

  patch<Item = AnyRow>(collection: string, id: number, fields: object) {
    return this.control<Item>(`PATCH /rows/${collection}/${id}`, fields)
  }

  remove(collection: string, id: number) {
    return this.control(`DELETE /rows/${collection}/${id}`)
  }

  setRights(account: AccountName, rights: Partial<Rights>) {
    return this.patch('staff', demoAccounts[account].id, rights)
  }

  /** The access tokens stop working but can be renewed. */
  expireTokens() {
    return this.control('POST /expire-tokens')
  }

  /** The refresh tokens stop working too. */
  endSessions() {
    return this.control('POST /end-sessions')
  }
}
