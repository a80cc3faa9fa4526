/*
 * Resolves a user id to a member of staff or a customer and gives both a common shape. Staff are
 * looked up in the tenant's table, customers by their position in a shared list. The other helpers
 * build on this lookup and differ in how they answer for an unknown id.
 */
import type { Tenant } from '../core/collection.ts'
import { refuse } from '../core/reply.ts'
import { staff } from '../core/staff.ts'
import { customers } from '../orders/customers.ts'

const FIRST_CUSTOMER_ID = 1001
const STAFF = 1
const CUSTOMER = 2

/** Customers chat from an app of their own, under user ids beyond the staff's. */
export const customerId = (index: number) => FIRST_CUSTOMER_ID + index

/**
 * Takes the first customer of that exact name; the third in the list gets id 1003. No match gives
 * null.
 */
export function customerIdByName(name: string): number | null {
  const index = customers.findIndex(({ customerName }) => customerName === name)
  return index < 0 ? null : customerId(index)
}

/**
 * Keyed by the first word of the nickname. A name that is not here falls back to the username.
 */
const readings = new Map(
  Object.entries({
    山田: 'yamada',
    佐藤: 'sato',
    鈴木: 'suzuki',
    田中: 'tanaka',
    王: 'wang',
    金: 'kim',
    高橋: 'takahashi',
  }),
)

/** A member of staff or a customer, as the directory and member lists tell of them. */
export function findPerson(tenant: Tenant, userId: number) {
  // Staff are tried first, so an id found there is never read as a customer's.
  const colleague = staff(tenant).find(userId)
  if (colleague) {
    const { nickname, username, avatar, post, phonenumber } = colleague
    return {
      userId,
      memberType: STAFF,
      nickName: nickname,
      userName: username,
      avatar,
      phonenumber,
      roleName: post,
      deptName: post === 'ドライバー' ? '配車部' : '本部',
      pinyin: readings.get(nickname.split(' ')[0] ?? '') ?? username,
    }
  }
  // Turns the id back into a position: 1003 gives index 2. An id below 1001 or past the end finds
  // nothing.
  const customer = customers[userId - FIRST_CUSTOMER_ID]
  if (!customer) return undefined
  const { customerName, email, phone } = customer
  return {
    userId,
    memberType: CUSTOMER,
    nickName: customerName,
    userName: email,
    avatar: '',
    phonenumber: phone,
  }
}

/**
 * Accepts ids straight from a request, as strings or numbers, and refuses when nobody has them.
 */
export const requirePerson = (tenant: Tenant, userId: unknown) =>
  findPerson(tenant, Number(userId)) ?? refuse('用户不存在')

/**
 * An unknown id gives an empty name, so a notice can still be worded.
 */
export const nameOf = (tenant: Tenant, userId: number) => findPerson(tenant, userId)?.nickName ?? ''

export const isStaff = (tenant: Tenant, userId: number) => Boolean(staff(tenant).find(userId))
