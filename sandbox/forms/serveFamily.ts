/*
 * Gives a form family its HTTP routes: list, read, create, update, delete and review. Paths and
 * permission names follow from the family's name, area and age, and its hooks run around the
 * writes. A form starts as pending, a review approves or rejects it, and once settled or reversed
 * it can no longer be updated.
 */
import type { Api, Call } from '../core/api.ts'
import { equals, filterRows, fromDay, untilDay, type Filters } from '../core/filters.ts'
import { ok, page, refuse } from '../core/reply.ts'
import { timeText } from '../core/time.ts'
import { cars } from '../firm/cars.ts'
import { FormStatus, type FormFamily, type FormRow, type Verb } from './family.ts'

const currentPaths = { page: '/page', get: '/get', create: '/create', update: '/update', delete: '/delete' }
/**
 * Create and update use the bare base path and differ by HTTP method. The id takes digits only, so
 * a GET of /list is not read as an id.
 */
const olderPaths = { page: '/list', get: '/:id{[0-9]+}', create: '', update: '', delete: '/:id{[0-9]+}' }
const olderVerbs = { query: 'list', create: 'add', update: 'edit', delete: 'remove', reviewer: 'reviewer' }

export const sharedFilters: Filters<FormRow> = {
  orderId: equals('orderId'),
  carId: equals('carId'),
  type: equals('type'),
  status: equals('status'),
  statuses: equals('status'),
  userIds: equals('operUserId'),
  startTime: fromDay('createTime'),
  endTime: untilDay('createTime'),
}

/** The app sends a car's id as it got it from a route, and not every form sends the plate. */
function carFields({ tenant, body }: Call) {
  // When no car is found this returns no fields, and spreading that leaves the sent values in
  // place.
  const car = cars(tenant).find(body.carId)
  return car && { carId: car.id, carNumber: car.carNumber }
}

export function serveFamily(api: Api, family: FormFamily) {
  const { name, area = 'form', records, isOlder } = family
  const base = `/${area}/${name}`
  const paths = isOlder ? olderPaths : currentPaths
  const permission = (verb: Verb) => `${area}:${name}:${isOlder ? olderVerbs[verb] : verb}`
  // A family's own access replaces the whole list, the extra permissions included: the condition
  // family's update does not take reset or force.
  const access = (verb: Verb, ...others: string[]) => family.access?.[verb] ?? [permission(verb), ...others]
  // Reviewers may read without the query permission, since they must see what they decide on.
  const reading = access('query', permission('reviewer'))
  const answer = (call: Call, row?: FormRow) => ok(row ? (family.describe?.(row, call) ?? row) : null)

  api.get(base + paths.page, reading, (call) => {
    const rows = filterRows(records(call.tenant).rows, { ...sharedFilters, ...family.filters }, call)
    const reply = page(rows.reverse(), call.query)
    // The older app expects rows and total beside an empty data field, not a list inside it.
    if (!isOlder) return reply
    const { list, total } = reply.data as { list: FormRow[]; total: number }
    return ok(null, { rows: list, total })
  })

  api.get(base + paths.get, reading, (call) =>
    answer(call, records(call.tenant).find(call.params.id ?? call.query.id)),
  )

  if (family.hasOrderLookup)
    api.get(`${base}/by/:orderId`, reading, (call) => {
      const rows = records(call.tenant).rows.filter((row) => row.orderId === call.params.orderId)
      // An order can have several records of one family; the last one stored is answered, or null
      // if there is none.
      return answer(call, rows.at(-1))
    })

  api.post(base + paths.create, access('create'), (call) => {
    const { tenant, user, body } = call
    // The order of the spreads decides who wins: the server's fields come after the body, the
    // family's beforeSave comes after those, and an id that was sent is blanked at the end.
    const row = records(tenant).insert({
      ...body,
      ...carFields(call),
      status: FormStatus.pending,
      operUserId: user.id,
      nickName: user.nickname,
      createTime: timeText(),
      updateTime: null,
      ...family.beforeSave?.(call),
      id: undefined,
    })
    family.afterCreate?.(row, call)
    return ok(row.id)
  })

  api.put(base + paths.update, access('update', `${area}:${name}:reset`, `${area}:${name}:force`), (call) => {
    const table = records(call.tenant)
    const stored = table.require(call.body.id)
    // Refuses 5 and 9, settled and reversed, and lets 4 through. It must come before beforeSave,
    // which for claims already takes the stored amount out of the wallet.
    if (stored.status >= FormStatus.settled) refuse('该记录已结算或已红冲，不能修改')
    const row = table.update(stored.id, {
      ...call.body,
      ...carFields(call),
      status: call.body.status ?? stored.status,
      createTime: stored.createTime,
      updateTime: timeText(),
      ...family.beforeSave?.(call, stored),
    })
    // Completes what beforeSave began: for a pending claim raised from 3000 to 5000, that hook
    // took 3000 out and this one adds 5000.
    family.afterUpdate?.(row, call)
    return ok()
  })

  api.delete(base + paths.delete, access('delete'), ({ tenant, params, query }) => {
    records(tenant).remove(params.id ?? query.id)
    return ok()
  })

  api.post(`${base}/reviewer`, access('reviewer'), (call) => {
    const { tenant, user, body } = call
    const stored = records(tenant).require(body.id)
    // Only a waiting form can be decided, so a second review cannot book a claim twice.
    if (stored.status !== FormStatus.pending && stored.status !== FormStatus.reReview) refuse('该记录已审核')
    if (body.status !== FormStatus.approved && body.status !== FormStatus.rejected) refuse('审核状态不正确')
    const row = records(tenant).update(stored.id, {
      status: body.status,
      checkRemark: body.checkRemark ?? '',
      reviewerUserId: user.id,
      reviewerNickName: user.nickname,
      updateTime: timeText(),
    })
    // Runs on the updated row, because claims are booked by the new status: approving 3000 takes
    // it out of the amount in review, not below 0, and adds it to the settable one; rejecting only
    // takes it out.
    family.afterDecision?.(row, call)
    return ok()
  })
}
