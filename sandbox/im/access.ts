import type { Call } from '../core/api.ts'
import { seatOf } from './tables.ts'

export const CHAT = ['system:message:menu', 'system:message:query']

/** The conversation of a path's `:id` and the caller's place in it. */
export const seatIn = ({ tenant, user, params }: Call) => seatOf(tenant, user.id, params.id)
