/*
 * Saves a garage's settings once its grabbingDays lies between 1 and 90.
 */
import type { Api } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { garages } from '../firm/places.ts'
import { UPDATE } from './actions.ts'

const MOST_DAYS = 90

export function dispatchSettingRoutes(api: Api) {
  api.put('/app/garage', UPDATE, ({ tenant, body }) => {
    const grabbingDays = Number(body.grabbingDays)
    // Negated as a whole so that NaN, from missing or non-numeric input, is refused too.
    if (!(grabbingDays >= 1 && grabbingDays <= MOST_DAYS)) refuse(`派单天数须在1到${MOST_DAYS}之间`)
    garages(tenant).update(body.id, { ...body, grabbingDays })
    return ok()
  })
}
