import { expect, it } from 'vitest'
import { leavesQuery } from './listQuery'

const before = { status: 1, carNumber: 'A', getAddressId: 3, startTime: '2026-05-03 10:00:00' }

it.each([
  [{ status: 1 }, { status: 2 }, true],
  [{ statuses: [1, 2] }, { status: 2 }, false],
  [{ statuses: [0, 1] }, { status: 2 }, true],
  [{ getStoreIds: ['3'] }, { getAddressId: 4 }, true],
  [{ getStartTime: '2026-05-03', getEndTime: '2026-05-04' }, { startTime: '2026-05-04 23:00:00' }, false],
  [{ getStartTime: '2026-05-03', getEndTime: '2026-05-04' }, { startTime: '2026-05-05 00:00:00' }, true],
  [{ status: null, statuses: [], carNumber: '' }, { status: 2, carNumber: 'B' }, false],
  // The server found it by another rule, which it may go by still.
  [{ carNumber: 'a' }, { carNumber: 'B' }, false],
  [{ formType: 0 }, { status: 2 }, false],
])('for %j a change to %j takes the record out: %s', (query, changes, leaves) => {
  expect(leavesQuery(query, before, { ...before, ...changes })).toBe(leaves)
})
