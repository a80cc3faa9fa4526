/*
 * Seeds a tenant's staff from one table of demo accounts, and builds the blank record that a new
 * member starts from. A seed is made in layers, the blank record first and then person, rights and
 * wallet, so that a later layer wins over an earlier one. Stored records carry the password hash
 * and the rights, which `describeStaff` takes off.
 */
import { createHash } from 'node:crypto'
import { defineCollection, type NewRow } from './collection.ts'
import { rightsOf, type Rights } from './roles.ts'
import { dayAt, timeText } from './time.ts'
import { demoWallets, emptyWallet, type Wallet } from './wallets.ts'

export const demoPassword = process.env.SANDBOX_PASSWORD || 'mivoland'

/**
 * The ERP seeds refer to these ids: 2 and 7 as `saleUserId`, 7 also as `financeUserId`. An id must
 * stay one digit long, or the phone number made from it grows past eleven digits.
 */
export const demoAccounts = {
  admin: { id: 1, nickname: '山田 太郎', post: '管理者', rights: rightsOf.admin },
  manager: { id: 2, nickname: '佐藤 美咲', post: '店長', rights: rightsOf.manager },
  reviewer: { id: 3, nickname: '鈴木 一郎', post: '審査担当', rights: rightsOf.reviewer },
  driver: { id: 4, nickname: '田中 健太', post: 'ドライバー', rights: rightsOf.driver },
  driver2: { id: 5, nickname: '王 小明', post: 'ドライバー', rights: rightsOf.driver },
  driver3: { id: 6, nickname: '金 志勲', post: 'ドライバー', rights: rightsOf.driver },
  clerk: { id: 7, nickname: '高橋 由美', post: '経理', rights: rightsOf.clerk },
  viewer: { id: 8, nickname: '伊藤 誠', post: '税理士', rights: rightsOf.viewer },
}

export type AccountName = keyof typeof demoAccounts

export interface Staff extends Rights, Wallet {
  id: number
  username: string
  passwordHash: string
  nickname: string
  post: string
  phonenumber: string
  email: string
  sex: string
  avatar: string
  isDispatcher: '0' | '1'
  createTime: string
}

/**
 * Turned into text first, since `update` throws on undefined or a number. So 1234 and "1234" give
 * the same hash.
 */
export const hashPassword = (password: unknown) => createHash('sha256').update(String(password)).digest('hex')

/** A login name finds its tenant, so it is "driver" in the first one and "driver@7" in the seventh. */
export const loginName = (account: string, tenantId: number) =>
  tenantId === 1 ? account : `${account}@${tenantId}`

/**
 * The clone gives each member arrays of their own, so that a role added to one doesn't reach
 * `rightsOf.nobody`.
 */
export const newStaff = (username: string, password: string): NewRow<Staff> => ({
  ...structuredClone(rightsOf.nobody),
  username,
  passwordHash: hashPassword(password),
  nickname: username,
  post: '',
  phonenumber: '',
  email: '',
  sex: '0',
  avatar: '',
  isDispatcher: '0',
  ...emptyWallet,
  createTime: timeText(),
})

/**
 * An account without a demo wallet, such as the clerk, spreads undefined, which adds nothing and
 * leaves the zeros of `emptyWallet`. The three drivers share one entry of `rightsOf`, hence the
 * clone. Account 1 dates from 675 days ago and account 8 from 360, so a higher id joined later.
 */
export const staff = defineCollection<Staff>('staff', (tenant) =>
  Object.entries(demoAccounts).map(([account, { rights, ...person }]) => ({
    ...newStaff(loginName(account, tenant.id), demoPassword),
    ...person,
    ...structuredClone(rights),
    ...demoWallets[account],
    // The profile editor accepts only mainland-China mobile numbers.
    phonenumber: `1380000000${person.id}`,
    email: `${account}@mivoland.example`,
    sex: account === 'manager' || account === 'clerk' ? '1' : '0',
    isDispatcher: account === 'manager' || account === 'admin' ? '1' : '0',
    createTime: dayAt(person.id * 45 - 720, '09:00'),
  })),
)

/** A member of staff as the server tells of them: without password or rights. */
export function describeStaff({ passwordHash, roles, permissions, menuIds, ...person }: Staff) {
  // Just the four fields named above are dropped, so a field newly added to `Staff` is told unless
  // it is named there too.
  return person
}
