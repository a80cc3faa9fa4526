/*
 * Pins down how location share frames change the list of participants and how that list is drawn.
 * The frame cases run `applyShareFrame` on one shared room under the sender rules of both maps;
 * the others cover markers, avatar addresses, the rough view and the elapsed time.
 */
import { expect, it } from 'vitest'
import { avatarAddress, formatDuration, markerPayloads, roughViewOf } from './drawing'
import { applyShareFrame, senderAsIntroduced, senderWithPosition } from './participants'

const at = (latitude: number, longitude: number) => ({ latitude, longitude })
const ken = { userId: '10', nickName: 'ken', avatar: '/k.png', ...at(1, 2) }
const room = { participants: [ken], myUserId: '4', fallback: at(8, 9), readSender: senderWithPosition }
/**
 * The sender is the number 10 while ken's id is the string '10', so the cases also cover ids of
 * mixed types. `fields` comes last so that a case can name another sender.
 */
const frame = (kind: string, fields: object) => ({
  type: `location_share_${kind}`,
  fromUserId: 10,
  ...fields,
})

it('lists exactly the members whom the server names, by rising id and without the user', () => {
  // The user (4), the second 9 and the null entry must drop out. The known 10 keeps its entry, so
  // 'other' is not taken over, and 9 gets the fallback position.
  const existingMembers = [
    { userId: 4 },
    { userId: 10, nickName: 'other' },
    { userId: 9 },
    { userId: '9' },
    null,
  ]
  const gone = { ...ken, userId: '11' }
  const applied = (fields: object) =>
    applyShareFrame({ ...room, participants: [ken, gone] }, frame('start_ack', fields))
  expect(applied({ existingMembers })).toEqual([{ userId: '9', nickName: '', avatar: '', ...at(8, 9) }, ken])
  // An empty list is still news while participants are known: it clears them. A frame without a
  // list is ignored.
  expect(applied({ existingMembers: [] })).toEqual([])
  expect(applied({})).toBeNull()
})

// The last two columns are the results under the dot map's and the avatar map's rule. A start does
// not carry over the known name, hence the empty `nickName`; an update does.
it.each([
  ['start', { fromUserId: '4', ...at(3, 4) }, null, null],
  ['start', at(3, 4), [{ nickName: '', ...at(3, 4) }], [{ nickName: '', ...at(3, 4) }]],
  ['start', { latitude: null }, null, [at(0, 0)]],
  [
    'update',
    { nickName: 'K', ...at(3, 4) },
    [{ ...ken, nickName: 'K', ...at(3, 4) }],
    [{ ...ken, ...at(3, 4) }],
  ],
  ['update', { latitude: [], longitude: {} }, null, [ken]],
  ['end', {}, [], []],
  ['end', { fromUserId: 11 }, null, null],
])('takes %s %j by the rule of each map', (kind, fields, asDots, asAvatars) => {
  const [dots, avatars] = [senderWithPosition, senderAsIntroduced].map((readSender) =>
    applyShareFrame({ ...room, readSender }, frame(kind, fields)),
  )
  expect({ dots, avatars }).toMatchObject({ dots: asDots, avatars: asAvatars })
})

it('letters and colours the dots, going round the palette', () => {
  // The eighth of the others has index 7, and (7 + 1) % 8 is 0, so it gets the user's own blue
  // again.
  const others = Array.from({ length: 8 }, (_, index) => ({ ...ken, nickName: index ? 'ken' : '' }))
  const [me, first, ...rest] = markerPayloads(at(5, 6), '', others)
  expect([me, first, rest.at(-1)]).toMatchObject([
    { id: 'me', shortLabel: '我', color: '#2563eb' },
    { title: '成员', color: '#16a34a' },
    { shortLabel: 'K', color: '#2563eb' },
  ])
})

it('works out avatar addresses, a rough view and the elapsed time', () => {
  const addresses = ['https://a/b.png', '/b.png', 'file:///b.png', ''].map((one) =>
    avatarAddress(one, 'ROOT'),
  )
  expect(addresses).toEqual(['https://a/b.png', 'ROOT/b.png', '', ''])
  expect(roughViewOf([at(1, 2), at(5, 4)])).toEqual({ center: at(3, 3), scale: 13 })
  expect(roughViewOf([at(1, 2), at(5, 4), at(2, 10)])).toEqual({ center: at(3, 6), scale: 11 })
  // Minutes do not roll over into hours: 6000 seconds are 100 minutes.
  expect([75, 6000].map(formatDuration)).toEqual(['01:15', '100:00'])
})
