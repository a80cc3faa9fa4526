/*
 * Takes applications from would-be drivers and reports their state by phone number. Both routes
 * are registered through `api.open`, with no permission given. A phone number can have several
 * rows, because a rejected applicant may apply again.
 */
import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { dayAt, timeText } from '../core/time.ts'

interface DriverApplication {
  id: number
  name: string
  age: number
  phone: string
  email: string | null
  /** "0" under review, "1" approved, "2" rejected. The decision is made outside the app. */
  status: string
  rejectReason?: string
  createTime: string
}

/**
 * One applicant for each status, so that all three answers can be seen.
 */
const applications = defineCollection<DriverApplication>('driverApplications', () =>
  [
    { name: '中村 翔', phone: '09000002001', status: '0' },
    { name: '小林 彩', phone: '09000002002', status: '1' },
    { name: '加藤 蓮', phone: '09000002003', status: '2', rejectReason: '運転免許の取得から1年未満のため' },
  ].map((person, index) => ({
    ...person,
    age: 24 + index,
    email: null,
    createTime: dayAt(-1 - index, '10:30'),
  })),
)

export function driverApplicationRoutes(api: Api) {
  api.open('post', '/api/driver/apply', ({ tenant, body: { name, age, phone, email } }) => {
    if (typeof name !== 'string' || typeof phone !== 'string' || typeof age !== 'number')
      refuse('请求参数不正确')
    const table = applications(tenant)
    // Pending and approved applications block the number, rejected ones do not: 09000002003 may
    // apply again, 09000002001 may not.
    if (table.rows.some((row) => row.phone === phone && row.status !== '2')) refuse('该电话号码已提交过申请')
    // Fields are picked one by one and `status` is fixed, so a caller cannot approve itself.
    const row = { name, age, phone, email: email ? String(email) : null, status: '0', createTime: timeText() }
    return ok(table.insert(row).id)
  })

  // The last matching row is the latest attempt; an unknown number gives null.
  api.open('get', '/api/driver/apply/status', ({ tenant, query }) =>
    ok(applications(tenant).rows.findLast((row) => row.phone === query.phone) ?? null),
  )
}
