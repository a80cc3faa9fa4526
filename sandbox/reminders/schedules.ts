/*
 * Keeps a personal schedule for each user, with lists by view, a count for today and routes to
 * change entries. Reading, changing and deleting all look entries up through own, so another
 * user's id is refused in the same way as an unknown one. The viewing rights include the editing
 * ones, so whoever may edit may also look.
 */
import type { Api, Call } from '../core/api.ts'
import { defineCollection, type NewRow } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'
import { demoAccounts } from '../core/staff.ts'
import { dayAt, dayOf, dayText, timeText } from '../core/time.ts'

interface Schedule {
  id: number
  userId: number
  title: string
  content: string
  startTime: string
  endTime: string | null
  remindMinutes: number
  priority: number
  status: number
  completeTime: string | null
}

const OPEN = 0
const DONE = 1
/**
 * Defaults for seeded and posted entries alike. It is spread first, so that given fields replace
 * it.
 */
const blank = { content: '', endTime: null, remindMinutes: -1, priority: 0, status: OPEN, completeTime: null }

const schedules = defineCollection<Schedule>('schedules', () =>
  [demoAccounts.admin, demoAccounts.manager, demoAccounts.driver].flatMap(({ id: userId }) =>
    [
      {
        title: '車検の予約',
        content: '成田 300 わ 10-03 の車検を予約する',
        startTime: dayAt(-1, '16:00'),
        priority: 2,
      },
      { title: '閉店前の車両点検', startTime: dayAt(0, '23:00'), endTime: dayAt(0, '23:45'), priority: 1 },
      { title: '冬タイヤの入荷', content: '16 本、成田車庫へ', startTime: dayAt(3, '10:00') },
      {
        title: '月次の棚卸し',
        startTime: dayAt(-4, '09:00'),
        status: DONE,
        completeTime: dayAt(-4, '11:20'),
      },
    ].map((schedule) => ({ ...blank, ...schedule, userId })),
  ),
)

/** What is still open from an earlier day stays under today. */
const views: Record<string, (schedule: Schedule) => boolean> = {
  today: ({ status, startTime }) => status === OPEN && dayOf(startTime) <= dayText(),
  // The exact counterpart of today's <=, so an open entry is in one of the two views and not in
  // both.
  upcoming: ({ status, startTime }) => status === OPEN && dayOf(startTime) > dayText(),
  completed: ({ status }) => status === DONE,
}

const own = ({ tenant, user }: Call) => schedules(tenant).rows.filter(({ userId }) => userId === user.id)

/**
 * A request without viewType gets today's view, and an unknown name is refused. sort works on the
 * array that filter made, so the stored order stays as it was.
 */
const inView = (call: Call, viewType = 'today') =>
  own(call)
    .filter(views[viewType] ?? refuse('请求参数不正确'))
    .sort((one, other) => one.startTime.localeCompare(other.startTime))

/**
 * Ids from the path are text, hence Number. An absent id becomes NaN, which equals nothing, and is
 * refused.
 */
const requireOwn = (call: Call, id: unknown) =>
  own(call).find((schedule) => schedule.id === Number(id)) ?? refuse('日程不存在')

export function scheduleRoutes(api: Api) {
  const editing = ['system:message:schedule:edit', 'system:message:manage']
  const viewing = [...editing, 'system:message:schedule:view', 'system:message:query']

  api.get('/admin/schedule/list', viewing, (call) => ok(inView(call, call.query.viewType)))
  // Leaves out the view, so the count matches the default list, with open entries from earlier
  // days included.
  api.get('/admin/schedule/summary', viewing, (call) => ok({ todayPendingCount: inView(call).length }))
  // Registered after list and summary, since :id would match those words too.
  api.get('/admin/schedule/:id', viewing, (call) => ok(requireOwn(call, call.params.id)))

  api.post('/admin/schedule', editing, ({ tenant, user, body }) => {
    if (!body.title || !body.startTime) refuse('请求参数不正确')
    // userId and id come after the body on purpose: the entry belongs to the caller whatever
    // userId was posted, and a posted id is dropped.
    const fields: object = { ...blank, ...body, userId: user.id, id: undefined }
    return ok(schedules(tenant).insert(fields as NewRow<Schedule>).id)
  })

  api.put('/admin/schedule', editing, (call) => {
    // requireOwn runs before the update, so an entry of another user is refused before anything is
    // written.
    schedules(call.tenant).update(requireOwn(call, call.body.id).id, call.body)
    return ok()
  })

  api.put('/admin/schedule/:id/status', editing, (call) => {
    const status = Number(call.body.status)
    // Writes straight into the stored row. Status 1 stamps the current time, and another status
    // clears it, so a reopened entry loses its old completion time.
    Object.assign(requireOwn(call, call.params.id), {
      status,
      completeTime: status === DONE ? timeText() : null,
    })
    return ok()
  })

  api.delete('/admin/schedule/:id', editing, (call) => {
    schedules(call.tenant).remove(requireOwn(call, call.params.id).id)
    return ok()
  })
}
