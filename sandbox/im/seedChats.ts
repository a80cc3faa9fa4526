/*
 * Describes the seeded conversations as scripts: a conversation's own fields, the lines spoken in
 * it, the age of the last line and what sets single members apart. `scripts` is a function of the
 * tenant because order cards, photos and sample media are looked up per tenant. tables.ts runs it
 * to fill both the messages and the conversations, and works out message ids, send times and read
 * marks from the position of each line. Adding, removing or moving a line therefore shifts the ids
 * and times around it.
 */
import type { Tenant } from '../core/collection.ts'
import { demoAccounts } from '../core/staff.ts'
import { orderNumber, orders } from '../orders/seed.ts'
import { customerId } from './people.ts'
import { DIRECT, GROUP, newConversation, Role, SUPPORT, type Conversation, type Member } from './records.ts'
import { everyKind, longTalk, mention, notice, orderCard, photo, say, type Line } from './seedLines.ts'

const { admin, manager, reviewer, driver, driver2, driver3 } = demoAccounts

/** The ids of the seeded conversations. */
export const chats = {
  /** The driver of order 1 has yet to join its group; that of order 3 is in it. */
  order1: 1,
  order3: 2,
  /** With every kind of message. */
  managerAndDriver: 3,
  adminAndManager: 4,
  driverAndDriver2: 5,
  /** 250 messages, of which an old one mentions the admin, the manager and the driver. */
  dispatch: 6,
  /** Muted and folded by the driver and the admin. */
  notices: 7,
  /** Claimed by the manager. */
  support: 8,
  waiting1: 9,
  waiting2: 10,
}

/**
 * The `id` comes back because `newConversation` leaves it out and each script picks its own from
 * `chats`. tables.ts strips `lines`, `minutesAgo` and `particulars`; what remains becomes the
 * conversation record. Message ids start from `id * 1000`, so a script has room for 1000 lines
 * before it runs into the next one's.
 */
export interface Script extends Omit<Conversation, 'id'> {
  id: number
  lines: Line[]
  /** The age of the last line. */
  minutesAgo: number
  /** By user id: what sets a member apart, and how many of the last lines they have not read. */
  particulars?: Record<number, Partial<Member> & { unread?: number }>
}

/**
 * Keeps the order given, which matters for groups: the first id becomes the owner.
 */
const idsOf = (...people: { id: number }[]) => people.map(({ id }) => id)

/**
 * The customer goes last, so that the first of the staff owns the group. Order ids start at 1 and
 * customer indexes at 0: order 3 gets `customerId(2)`, who also speaks in its lines. `customerTag`
 * is an id from `groupTags`.
 */
function orderGroup(tenant: Tenant, id: number, userIds: number[], customerTag: number) {
  const name = `${orderNumber(id)} ${orders(tenant).require(id).customerName}`
  return newConversation(GROUP, [...userIds, customerId(id - 1)], {
    name,
    orderId: orderNumber(id),
    customerTag,
  })
}

/**
 * Without agents the customer is the sole member, which is what puts the chat in the support
 * queue; with one, as in `chats.support`, it counts as claimed.
 */
export const supportChat = (customer: number, ...agents: number[]) =>
  newConversation(DIRECT, [customer, ...agents], { orderId: SUPPORT + customer })

/**
 * The notices chat has just two lines, so `unread: 2` leaves these members with nothing read and a
 * mark of 0.
 */
const quiet = { isMuted: true, isFolded: true, unread: 2 }

/**
 * Members without `particulars` have read everything. `unread` counts lines from the end whoever
 * wrote them, so the last lines should come from others if the badge is to show the same number:
 * the driver's 2 in `managerAndDriver` are the manager's closing two.
 */
export const scripts = (tenant: Tenant): Script[] => [
  {
    id: chats.order1,
    ...orderGroup(tenant, 1, idsOf(manager, admin), 1),
    minutesAgo: 35,
    lines: [
      orderCard(tenant, manager.id, 1),
      say(manager.id, '您好，司机会在到达大厅等您'),
      say(customerId(0), '好的，我们带了两个孩子'),
    ],
    particulars: { [manager.id]: { unread: 1 }, [admin.id]: { unread: 1 } },
  },
  {
    id: chats.order3,
    ...orderGroup(tenant, 3, idsOf(manager, admin, driver), 2),
    minutesAgo: 26 * 60,
    lines: [
      notice(`${manager.nickname}邀请${driver.nickname}加入了群聊`, 'group_member_invited'),
      photo(tenant, driver.id, 2),
      mention(driver.id, [manager], '右后门有旧划痕'),
      say(customerId(2), '还车前需要加满油吗？'),
      say(driver.id, '需要的，谢谢 [qx_smile]', { isReply: true }),
    ],
  },
  {
    id: chats.managerAndDriver,
    ...newConversation(DIRECT, idsOf(manager, driver)),
    minutesAgo: 8,
    lines: everyKind(tenant, manager.id, driver.id),
    particulars: { [driver.id]: { unread: 2 } },
  },
  {
    id: chats.adminAndManager,
    ...newConversation(DIRECT, idsOf(admin, manager)),
    minutesAgo: 3 * 60,
    lines: everyKind(tenant, manager.id, admin.id),
    particulars: { [admin.id]: { isPinned: true } },
  },
  {
    id: chats.driverAndDriver2,
    ...newConversation(DIRECT, idsOf(driver, driver2)),
    minutesAgo: 3 * 24 * 60,
    lines: [say(driver2.id, '明天的早班可以和我换吗？'), say(driver.id, '没问题')],
    particulars: { [driver.id]: { isMarked: true } },
  },
  {
    id: chats.dispatch,
    ...newConversation(GROUP, idsOf(manager, admin, reviewer, driver, driver2, driver3), {
      name: '成田 配車チーム',
    }),
    minutesAgo: 15,
    lines: longTalk([admin, manager, driver]),
    particulars: {
      [reviewer.id]: { role: Role.admin },
      [driver.id]: { unread: 2 },
      [admin.id]: { unread: 2 },
    },
  },
  {
    id: chats.notices,
    ...newConversation(GROUP, idsOf(admin, manager, reviewer, driver, driver2), { name: '全社お知らせ' }),
    minutesAgo: 9 * 24 * 60,
    lines: [
      say(manager.id, '年末年始の営業時間をお知らせします'),
      say(manager.id, '冬タイヤへの交換は今週中にお願いします'),
    ],
    particulars: { [driver.id]: quiet, [admin.id]: quiet },
  },
  {
    id: chats.support,
    ...supportChat(customerId(3), manager.id),
    minutesAgo: 55,
    lines: [
      say(customerId(3), 'Hello, can I extend my rental by one day?'),
      notice(`会话已转接给${manager.nickname}`, 'support_transfer'),
      say(manager.id, 'Of course. Let me check the car for you.'),
    ],
  },
  {
    id: chats.waiting1,
    ...supportChat(customerId(1)),
    minutesAgo: 6,
    lines: [say(customerId(1), '카시트를 추가할 수 있나요?')],
  },
  {
    id: chats.waiting2,
    ...supportChat(customerId(4)),
    minutesAgo: 2,
    lines: [say(customerId(4), '请问这个划痕需要赔偿吗？'), photo(tenant, customerId(4), 3)],
  },
]
