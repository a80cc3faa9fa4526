/*
 * Registers the 'settlement' form family, which moves money between one wallet of an applicant and
 * the same wallet of a payee. An approval runs transfer forwards and copies the balances before
 * and after onto the row. Saving over an approved row first runs transfer backwards with the
 * stored values. The seeded rows bring their balances with them and move nothing.
 */
import type { Tenant } from '../core/collection.ts'
import { demoAccounts, staff } from '../core/staff.ts'
import { dayAt } from '../core/time.ts'
import { purses } from '../core/wallets.ts'
import { defineFamily, filedBy, FormStatus, type FormRow } from './family.ts'

/** The purse of each settlement type, from type 1 on. */
const pursesByType = [purses.cash, purses.commission, purses.reimbursement, purses.expense]

/** Takes an application's amount from its applicant to its payee, or with -1 back. A registration moves none. */
function transfer(tenant: Tenant, row: FormRow, sign: 1 | -1) {
  // Type 4 reads index 3, the expense purse, while a null type reads index -1. Without a purse
  // field, or with either person not found, nothing is moved and the result is undefined.
  const field = pursesByType[Number(row.type) - 1]?.settable
  const applicant = staff(tenant).find(row.operUserId)
  const payee = staff(tenant).find(row.reviewerUserId)
  if (!field || !applicant || !payee) return
  const amount = sign * Number(row.totalMoney)
  // Both balances are read before either changes, since the subtraction below would otherwise
  // already show in them.
  const before = { operInitialMoney: applicant[field], revInitialMoney: payee[field] }
  applicant[field] -= amount
  if (payee !== applicant) payee[field] += amount
  return { ...before, operNowMoney: applicant[field], revNowMoney: payee[field] }
}

/** Oldest first: the filing, the type, the amount and what the applicant held. */
const applications = () =>
  [
    [filedBy('driver', dayAt(-14, '18:30'), FormStatus.approved), 1, 35_200, 41_800],
    [filedBy('driver2', dayAt(-10, '17:10'), FormStatus.approved), 2, 6000, 6000],
    [filedBy('driver3', dayAt(-6, '19:00'), FormStatus.rejected, '現金が 1,000 円足りません。'), 1, 12_100],
    [filedBy('driver', dayAt(-3, '12:40'), FormStatus.reReview), 4, 2140],
    [filedBy('driver2', dayAt(-1, '18:15')), 3, 3420],
  ] as const

export const settlements = defineFamily({
  name: 'settlement',
  // Only the approved rows say what was held: 41,800 less 35,200 leaves the applicant 6,600. For
  // the others held is undefined, and spreading that adds no balance fields.
  seed: () =>
    applications().map(([filing, type, totalMoney, held]) => ({
      ...filing,
      type,
      totalMoney,
      reviewerUserId: demoAccounts.reviewer.id,
      reviewerNickName: demoAccounts.reviewer.nickname,
      remark: type === 1 ? '事務所の金庫に入金' : null,
      ...(held && {
        operInitialMoney: held,
        operNowMoney: held - totalMoney,
        revInitialMoney: 0,
        revNowMoney: totalMoney,
      }),
    })),
  beforeSave({ tenant, body }, stored) {
    // The stored row is passed, not the body, because the body may carry another type or amount
    // than the one that was booked.
    if (stored?.status === FormStatus.approved) transfer(tenant, stored, -1)
    const { type, totalMoney, createTime } = body
    return {
      type: Number(type) || null,
      totalMoney: Number(totalMoney) || 0,
      ...(typeof createTime === 'string' && { createTime }),
    }
  },
  afterDecision(row, { tenant }) {
    // Object.assign ignores undefined, so a row for which transfer moved nothing keeps its fields
    // as they were.
    if (row.status === FormStatus.approved) Object.assign(row, transfer(tenant, row, 1))
  },
})
