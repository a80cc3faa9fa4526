import { randomUUID } from 'node:crypto'
import { collections, type Tenant } from './collection.ts'

const TOKEN_LIFETIME = 30 * 60_000

export interface Session {
  tenantId: number
  userId: number
  accessToken: string
  refreshToken: string
  expiresTime: number
}

const newToken = () => randomUUID().replaceAll('-', '')
const newAccess = () => ({ accessToken: newToken(), expiresTime: Date.now() + TOKEN_LIFETIME })

/** All that the back office remembers: its tenants and who is signed in. */
export class Office {
  readonly tenants: Tenant[] = []
  readonly sessions = new Set<Session>()
  /** The firm of the demo accounts, and of calls that name no tenant. */
  readonly defaultTenant: Tenant

  constructor(readonly origin: string) {
    this.defaultTenant = this.createTenant()
  }

  createTenant(): Tenant {
    const tenant: Tenant = { id: this.tenants.length + 1, origin: this.origin, tables: new Map() }
    for (const collection of collections.values()) collection(tenant)
    this.tenants.push(tenant)
    return tenant
  }

  findTenant(id: unknown) {
    return this.tenants.find((tenant) => tenant.id === Number(id))
  }

  openSession(tenantId: number, userId: number): Session {
    const session = { tenantId, userId, refreshToken: newToken(), ...newAccess() }
    this.sessions.add(session)
    return session
  }

  findSession(kind: 'accessToken' | 'refreshToken', token: string | undefined) {
    return [...this.sessions].find((session) => session[kind] === token)
  }

  /** The access token it had stops working. */
  renewSession(session: Session): Session {
    return Object.assign(session, newAccess())
  }
}
