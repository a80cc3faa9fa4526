/*
 * Lets support staff see waiting customers, claim one and pass a claimed one on. Whether a
 * conversation waits is not stored but read from its members, so a claim takes it off the queue
 * simply by adding a second one. A transfer exchanges the agent's seat for the colleague's and
 * leaves the customer's alone.
 */
import type { Api } from '../core/api.ts'
import { ok, refuse } from '../core/reply.ts'
import { holds } from '../core/roles.ts'
import { staff } from '../core/staff.ts'
import { timeText } from '../core/time.ts'
import { CHAT, seatIn } from './access.ts'
import { announce } from './delivery.ts'
import { addMember } from './groupRoutes.ts'
import { nameOf } from './people.ts'
import { newMember, SUPPORT, SYSTEM, type Conversation } from './records.ts'
import { lastMessageFields } from './rows.ts'
import { conversations, messagesOf } from './tables.ts'

const CLAIM = ['support:conversation:claim', ...CHAT]

/** A support conversation waits for as long as its customer is its only member. */
const isWaiting = ({ orderId, members }: Conversation) => orderId.startsWith(SUPPORT) && members.length === 1

export function supportRoutes(api: Api) {
  api.get('/im/support/queue', CLAIM, ({ tenant, query }) => {
    const waiting = conversations(tenant).rows.filter(isWaiting)
    // A limit that is missing, 0 or not a number becomes 20; the rows keep the order of the table.
    return ok(
      waiting.slice(0, Number(query.limit) || 20).map(({ id, orderId, members, createTimeMs }) => {
        const creatorName = nameOf(tenant, members[0]?.userId ?? SYSTEM)
        return {
          conversationId: id,
          conversationName: `${creatorName}（客服：待接入）`,
          creatorName,
          orderId,
          createTime: timeText(createTimeMs),
          ...lastMessageFields(messagesOf(tenant, id).at(-1)),
        }
      }),
    )
  })

  api.post('/im/support/:id/claim', CLAIM, ({ tenant, user, params }) => {
    const conversation = conversations(tenant).find(params.id) ?? refuse('会话不存在')
    // Nothing is awaited between this check and the push, so of two claims the second finds two
    // members and is refused.
    if (!isWaiting(conversation)) refuse('该会话已被其他客服接入')
    // The new seat starts with a mark of 0, so all the customer has written so far is unread to
    // the agent.
    conversation.members.push(newMember(user.id))
    return ok()
  })

  api.post('/im/support/:id/transfer', 'support:conversation:transfer', (call) => {
    const { tenant, query } = call
    const { conversation, member } = seatIn(call)
    if (!conversation.orderId.startsWith(SUPPORT)) refuse('只能转接客服会话')
    const target = staff(tenant).find(query.targetStaffUserId)
    // The target must be somebody other than the one giving up the seat, and allowed to chat.
    if (!target || target.id === member.userId || !holds(target, CHAT)) refuse('不能转接给该员工')
    // Comes after all the checks, so a refused transfer leaves the seats untouched.
    conversation.members = conversation.members.filter((other) => other !== member)
    addMember(tenant, conversation, target.id)
    announce(tenant, conversation, `会话已转接给${target.nickname}`, 'support_transfer')
    return ok()
  })
}
