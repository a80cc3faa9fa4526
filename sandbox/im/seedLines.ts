/*
 * Builds the lines that seeded conversations are made of. The builders all end in `say`, which
 * makes a text line and lets its last argument replace the type or add extras; `everyKind` and
 * `longTalk` combine them into whole talks. The lines hold no ids or times, since those follow
 * from a line's place in its script when tables.ts turns it into a message.
 */
import type { Tenant } from '../core/collection.ts'
import { demoAccounts } from '../core/staff.ts'
import { samplePhoto } from '../files/samples.ts'
import { orders } from '../orders/seed.ts'
import { sampleMedia, VOICE_SECONDS } from './media.ts'
import { SYSTEM, type TypeName } from './records.ts'

/** One message of a seeded conversation. */
export interface Line {
  /**
   * A user id, or `SYSTEM` for notices.
   */
  from: number
  type: TypeName
  /**
   * Its form depends on the type: plain words for text, a URL for voice and video, a JSON text for
   * orders, locations and files.
   */
  content: string
  /**
   * Stored as JSON. A reply's quote takes its place, so a line can't carry both.
   */
  extra?: object
  /** Answers the line before it. */
  isReply?: boolean
  isRecalled?: boolean
}

export const say = (from: number, content: string, more: Partial<Line> = {}): Line => ({
  from,
  type: 'text',
  content,
  ...more,
})

/**
 * Without an `eventType` there is no extra at all, and the message is stored with null
 * `extraData`.
 */
export const notice = (content: string, eventType?: string): Line =>
  say(SYSTEM, content, { type: 'system', extra: eventType ? { eventType } : undefined })

export const mention = (from: number, people: { id: number; nickname: string }[], content: string) =>
  say(from, `${people.map(({ nickname }) => `@${nickname} `).join('')}${content}`, {
    extra: { mentions: people.map(({ id, nickname }) => ({ userId: id, userName: nickname })) },
  })

/**
 * The card is a JSON copy taken at seeding, so later changes to the order don't reach it. The
 * numeric status serves as an index: 0 gives 'unconfirmed' and 3 'completed'.
 */
export function orderCard(tenant: Tenant, from: number, id: number): Line {
  const order = orders(tenant).require(id)
  const card = {
    id,
    orderId: order.orderId,
    status: ['unconfirmed', 'waitPickup', 'waitReturn', 'completed'][order.status],
    pickUp: order.getAddress,
    pickUpTime: order.startTime,
    return: order.returnAddress,
    returnTime: order.endTime,
    car: order.carType,
    orderNotes: order.orderNotes,
    onSiteNotes: order.onSiteNotes,
  }
  return say(from, JSON.stringify(card), { type: 'order' })
}

export const photo = (tenant: Tenant, from: number, variant: number) =>
  say(from, samplePhoto(tenant, 'damage', variant), { type: 'image' })

/** A talk between two people that holds every kind of message. */
export function everyKind(tenant: Tenant, one: number, other: number): Line[] {
  const [video, file] = [sampleMedia(tenant, 'video.webm'), sampleMedia(tenant, 'checklist.pdf')]
  const poster = samplePhoto(tenant, 'car', 1)
  const place = {
    title: '成田空港 第2ターミナル',
    address: '千葉県成田市古込1-1',
    latitude: 35.7732,
    longitude: 140.3874,
  }
  const document = { url: file.url, fileName: '冬季点検リスト.pdf', fileSize: file.size, fileType: 'pdf' }
  // The order counts. The reply quotes the line before it, here the photo, and the two closing
  // lines both come from `one`, which gives `other` two unread messages. The shared location
  // already carries its end text, as nobody is sharing.
  return [
    say(one, '早上好，今天的第一单麻烦你了 [qx_hello]'),
    orderCard(tenant, one, 1),
    say(other, '收到，马上出发'),
    say(one, JSON.stringify(place), { type: 'location' }),
    say(other, 'location_share_end', { type: 'location_share' }),
    photo(tenant, other, 1),
    say(one, '这道划痕是旧的吗？', { isReply: true }),
    say(other, '发错了', { isRecalled: true }),
    say(other, sampleMedia(tenant, 'voice.wav').url, { type: 'voice', extra: { duration: VOICE_SECONDS } }),
    say(other, video.url, {
      type: 'video',
      extra: {
        duration: 3,
        size: video.size,
        fileName: 'video.webm',
        contentType: 'video/webm',
        width: 320,
        height: 240,
        thumbUrl: poster,
        posterUrl: poster,
      },
    }),
    say(one, JSON.stringify(document), { type: 'file' }),
    notice('订单的取车时间已更新'),
    say(one, '停车场的位置看这里 https://mivoland.example/p2'),
    say(one, '客人已经到了，请到到达大厅'),
  ]
}

/**
 * Seven texts against five speakers, so the same pair returns only after 35 lines.
 */
const CHATTER = [
  '成田店の洗車、終わりました',
  '收到 [qx_ok]',
  '東関東道が渋滞しています',
  '客人的航班晚点 20 分钟',
  'ETCカードの在庫はあと3枚です',
  '好的，我来处理',
  '반납 완료했습니다',
]

/** 250 numbered lines; the twentieth, two history pages back, mentions `mentioned`. */
export function longTalk(mentioned: { id: number; nickname: string }[]): Line[] {
  const { reviewer, driver, driver2, driver3, manager } = demoAccounts
  const speakers = [manager, driver2, driver, reviewer, driver3]
  return Array.from({ length: 250 }, (_, index) =>
    index === 19
      ? mention(reviewer.id, mentioned, '请确认下周的排班')
      : say(
          speakers[index % speakers.length]?.id ?? SYSTEM,
          `${CHATTER[index % CHATTER.length]} #${index + 1}`,
        ),
  )
}
