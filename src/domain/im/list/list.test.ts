/*
 * Pins down the rules of the chat list: what a row shows, which filters take it, how rows are
 * sorted, where the sort button may stand, and what the search for orders and staff returns.
 * Conversations are built by `chat` from raw fields, so the mapping of a row is exercised along
 * with the rule under test. Times are set against one fixed `now`, which is handed to the
 * functions that need it, so the results do not hang on the day of the run.
 */
import { describe, expect, it } from 'vitest'
import { mapConversationRow, type ImConversation } from '../conversation'
import { formatTime } from '../recentTime'
import { toSupportQueueItem } from '../supportQueue'
import { filterChats } from './filters'
import { normalizeGroupOrderCandidates, searchStaff } from './newGroup'
import { customerTagChip, getConversationOrderMetaItems, orderStatusChip } from './orderFacts'
import { getDisplayPreview, getPreviewTextByType, getSupportQueuePreview } from './preview'
import { settingsFields } from './settings'
import { clampSortFabPosition, getDefaultSortFabPosition, readStoredPlace } from './sortButton'
import { DEFAULT_SORT_RULE_ORDER, dragRule, normalizeSortRuleOrder, sortConversationList } from './sorting'

/**
 * Months count from 0, so this is 12 March 2026, a Thursday, at 09:05 local time.
 */
const now = new Date(2026, 2, 12, 9, 5)

const chat = (conversationId: number, fields: object = {}) =>
  mapConversationRow({ conversationId, ...fields }, now.getTime()) as ImConversation

describe('a row', () => {
  // The weekday is used up to exactly six days back: 09:05 on the 6th still has it, and a minute
  // earlier shows the date. "never" parses to NaN and must give an empty text.
  it.each([
    ['2026-03-12T00:00', '00:00'],
    ['2026-03-11T23:59', '昨天 23:59'],
    ['2026-03-06T09:05', '星期五 09:05'],
    ['2026-03-06T09:04', '3月6日 09:04'],
    ['2025-12-31T18:00', '2025年12月31日 18:00'],
    ['never', ''],
  ])('tells the time %s as "%s"', (time, text) => expect(formatTime(Date.parse(time), now)).toBe(text))

  // A known type decides alone; otherwise the content is examined. A latitude of 0 is a real
  // coordinate while null is not, and a voice folder in the address outweighs the ending ".png".
  // "constructor" stands for the names that every plain object inherits, which a bare table lookup
  // would find.
  it.each([
    ['order', 'anything', '[订单信息]'],
    ['text', '[qx_smile]', '[qx_smile]'],
    ['text', '[1, 2]', '[订单信息]'],
    ['system', ' {"latitude":0}', '[位置信息]'],
    ['text', '{"latitude":null,"title":""}', '[订单信息]'],
    ['', 'https://a.test/voice/1.png', '[语音消息]'],
    ['text', 'http://a.test/1.JPG', '[图片]'],
    ['text', 'https://a.test/1.mkv', '[视频]'],
    ['text', 'https://a.test/1.PDF', '[文件]'],
    ['constructor', ' 一\n\n二  三 ', '一 二 三'],
  ])('previews the type "%s" with %j', (type, content, text) => {
    expect(getPreviewTextByType(type, content)).toBe(text)
  })

  it('previews a recall and a mention, and a waiting customer without a typed message', () => {
    // The recall hides what the message was, and the mention is put in front of it.
    const recalled = chat(1, { lastMessageType: 2, lastMessageRecalled: 1, hasPendingMention: 1 })
    expect(getDisplayPreview(recalled)).toBe('[@我] 撤回了一条消息')
    const waiting = [undefined, 12, 2].map((lastMessageType) => toSupportQueueItem({ lastMessageType }))
    expect(waiting.map(getSupportQueuePreview)).toEqual([
      '客户发起了客服会话',
      '客户发起了客服会话',
      '[图片]',
    ])
  })

  it('shows what is known of its order', () => {
    // Status 0 is a real status and not a blank, an unknown one is shown as it came, and blanks or
    // null give no chip.
    const statuses = [0, ' 1 ', 'canceled', 7, ' ', null]
    const texts = statuses.map((status) => orderStatusChip(chat(1, { orderInfo: { status } }))?.text)
    expect(texts).toEqual(['未确认', '待取车', '已取消', '7', undefined, undefined])
    expect(
      getConversationOrderMetaItems(chat(1, { orderInfo: { startTime: '2026-03-05 09:30:00' } })),
    ).toEqual([{ kind: 'pickup', label: '取', address: '-', time: '03-05 09:30' }])
  })

  it('is an external group, with a tag, only when it has an order number', () => {
    const tagged = { customerTagName: '优质' }
    const chats = [
      chat(1, { ...tagged, orderId: 'A1' }),
      chat(2, { ...tagged, orderId: '  ' }),
      chat(3, { ...tagged, orderId: 'A1', conversationType: 1 }),
    ]
    // The second has only blanks for an order number and so counts as internal. The third has a
    // number but is no group, so it is in neither list and gets no tag.
    expect(filterChats(chats, 'external-group')).toEqual([chats[0]])
    expect(filterChats(chats, 'internal-group')).toEqual([chats[1]])
    expect(chats.map((one) => customerTagChip(one)?.text)).toEqual(['优质', undefined, undefined])
  })

  it('takes only the settings that were changed', () => {
    // False must survive, as dropping it would make it impossible to unmute.
    expect(settingsFields({ isMuted: false })).toEqual({ isMuted: false })
    // An emptied tag becomes null, but an empty code becomes an empty string.
    expect(settingsFields({ customerTag: '', customerTagName: ' 优质 ', customerTagCode: null })).toEqual({
      customerTag: null,
      customerTagName: '优质',
      customerTagCode: '',
    })
  })
})

describe('the order of the rows', () => {
  const inHours = (hours: number) => now.getTime() + hours * 3_600_000
  // The rules named in `first` lead and the remaining ones follow, so naming none tests the
  // default order.
  const sorted = (chats: ImConversation[], ...first: string[]) =>
    sortConversationList(chats, normalizeSortRuleOrder(first), now.getTime()).map(({ id }) => id)

  it('puts pins before mentions before any rule, and settles a tie by id', () => {
    // The pinned row has the oldest message and still comes first. Row 4 is urgent by its content
    // and row 5 by its name. Rows 9 and 10 have no message time, so only the id can part them.
    const chats = [
      chat(10),
      chat(9),
      chat(4, { lastMessageTimeMs: inHours(-2), lastMessageContent: 'URGENT!' }),
      chat(3, { lastMessageTimeMs: inHours(-1) }),
      chat(2, { lastMessageTimeMs: inHours(-8), hasPendingMention: true }),
      chat(1, { lastMessageTimeMs: inHours(-9), isPinned: 1 }),
      chat(5, { lastMessageTimeMs: inHours(-3), conversationName: '成田急单' }),
    ]
    expect(sorted(chats)).toEqual([1, 2, 3, 4, 5, 9, 10])
    expect(sorted(chats, 'urgent')).toEqual([1, 2, 4, 5, 3, 9, 10])
  })

  it.each([
    ['pickupSoon', 'startTime'],
    ['returnSoon', 'endTime'],
  ])('by %s has coming times, then past ones, then none', (rule, field) => {
    // The ids are chosen so that the right answer runs from 5 down to 1, the reverse of the tie by
    // id; a rule that did nothing would fail. Coming times go soonest first, past ones latest
    // first.
    const at = (id: number, hours: number) => chat(id, { orderInfo: { [field]: inHours(hours) } })
    expect(sorted([chat(1), at(2, -5), at(3, -1), at(4, 3), at(5, 1)], rule)).toEqual([5, 4, 3, 2, 1])
  })

  it('mends a stored rule order', () => {
    // An unknown rule is dropped, a repeated one keeps its first place, and the missing ones are
    // added in their default order.
    expect(normalizeSortRuleOrder(['returnSoon', 'x', 'recent', 'returnSoon']).join()).toBe(
      'returnSoon,recent,urgent,pickupSoon',
    )
    expect(normalizeSortRuleOrder('urgent')).toEqual(DEFAULT_SORT_RULE_ORDER)
  })

  // With rows 92 px high, 130 px is 1.41 rows and moves one place, while 138 px is 1.5 and moves
  // two. Half a row upwards, -46 px, does not move at all. Longer drags stop at the ends.
  it.each([
    [0, 130, 1],
    [0, 138, 2],
    [1, 900, 3],
    [2, -46, 2],
    [2, -900, 0],
  ])('moves the rule at %i, dragged by %i px, to %i', (from, distance, to) => {
    expect(dragRule(DEFAULT_SORT_RULE_ORDER, from, distance, 92)[to]).toBe(DEFAULT_SORT_RULE_ORDER[from])
  })
})

it('keeps the sort button clear of the edges and the tab bar', () => {
  const area = { width: 360, top: 20, bottom: 700 }
  expect(getDefaultSortFabPosition(area)).toEqual({ x: 292, y: 554 })
  expect(clampSortFabPosition({ x: 900, y: 900 }, area)).toEqual({ x: 292, y: 538 })
  // At least 16 px stay free at the left and below the top: 0 + 16 and 20 + 16.
  expect(clampSortFabPosition({ x: -5, y: 0 }, area)).toEqual({ x: 16, y: 36 })
  // A place without the `customized` mark, with a coordinate that is text, or that is no object at
  // all counts as not stored.
  for (const stored of [{ x: 1, y: 2 }, { x: '1', y: 2, customized: true }, 'junk'])
    expect(readStoredPlace(stored)).toBeNull()
})

it('offers each order of a search once, and finds staff by name or role', () => {
  // The two A1 rows are equal once trimmed. The first one wins whole, so the phone number of the
  // second is not taken over, and a blank number is left out.
  const rows = [{ orderId: ' A1 ', email: 'a@b.test' }, { orderId: 'A1', phone: '090' }, { orderId: ' ' }]
  expect(normalizeGroupOrderCandidates(rows)).toEqual([
    { orderId: 'A1', customerName: '', contact: 'a@b.test' },
  ])
  const staff = [
    { userId: 1, userName: 'Sato' },
    { userId: 2, nickName: '王', userName: 'sales', roleName: '店長' },
    { userId: 3, nickName: '金', deptName: 'SAPPORO' },
  ]
  // Row 1 matches by user name and row 3 by department. Row 2 is missing although its user name is
  // "sales", because it also has a nickname.
  expect(searchStaff(staff, ' sA ').map(({ userId }) => userId)).toEqual([1, 3])
})
