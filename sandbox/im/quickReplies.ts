/*
 * Offers prepared answers in several languages, grouped by category, for staff to use in a chat.
 * The categories are a constant shared by all tenants, while the replies are a collection seeded
 * for each tenant. Both routes only read.
 */
import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok } from '../core/reply.ts'
import { samplePhoto } from '../files/samples.ts'
import { CHAT } from './access.ts'

/**
 * The open record type makes room for the content fields, which differ from entry to entry: a
 * translation may be absent, as Chinese is in the ETC reply. Code that reads them must allow for a
 * missing language.
 */
interface QuickReply extends Record<string, unknown> {
  id: number
  /**
   * Refers to an id in the categories below; the list route filters on it.
   */
  categoryId: number
  title: string
}

/**
 * The ids are what the seeded replies point to, so renumbering one here means changing its replies
 * too.
 */
const categories = [
  { id: 1, name: '貸渡のご案内' },
  { id: 2, name: '返却のご案内' },
  { id: 3, name: '事故・故障' },
  { id: 4, name: 'ETC・料金' },
]

/** Between them they hold each way in which the office's editor has stored pictures. */
const quickReplies = defineCollection<QuickReply>('quickReplies', (tenant) => [
  {
    id: 1,
    categoryId: 1,
    title: '成田空港の待ち合わせ場所',
    contentZh: '请在第2航站楼1楼到达大厅的北3出口等候，司机会举着写有您姓名的牌子。',
    contentJa: '第2ターミナル1階、到着ロビーの北3出口でお待ちください。',
    contentEn: 'Please wait at exit North 3, on the arrivals floor of Terminal 2.',
    contentKo: '제2터미널 1층 도착 로비의 북3 출구에서 기다려 주세요.',
    contentZhTw: '請在第2航廈1樓入境大廳的北3出口等候。',
    contentImageUrl: JSON.stringify({
      default: [samplePhoto(tenant, 'car', 1)],
      'ja-JP': [samplePhoto(tenant, 'car', 2), samplePhoto(tenant, 'car', 3)],
    }),
  },
  {
    id: 2,
    categoryId: 1,
    title: '必要な書類',
    contentZh:
      '取车时请出示护照、本国驾照，以及符合1949年日内瓦公约的国际驾照或官方日文译本。证件不全时无法交车，敬请谅解。',
    contentJa: 'パスポート、運転免許証、国際運転免許証をご用意ください。',
    contentEn: 'Please bring your passport, your license and your international driving permit.',
    contentImageUrl: '[]',
  },
  {
    id: 3,
    categoryId: 2,
    title: '満タン返却のお願い',
    contentZh: '还车前请加满油，并保留加油小票。',
    contentJa: 'ご返却の前に満タンにして、レシートをお持ちください。',
    contentImageUrl: null,
  },
  {
    id: 4,
    categoryId: 3,
    title: '事故が起きたら',
    contentZh: '请先确保安全并拨打110报警，然后像这样拍下受损部位发给我们。',
    contentJa: '安全を確保して110番に通報し、このように損傷箇所を撮影してお送りください。',
    contentEn: 'Get to safety and call the police on 110, then send us a photo of the damage like this one.',
    contentImageUrl: samplePhoto(tenant, 'damage', 1),
  },
  {
    id: 5,
    categoryId: 4,
    title: 'ETC料金の精算',
    contentJa: 'ETCのご利用料金は、ご返却時に精算いたします。',
    contentEn: 'Tolls charged to the ETC card are settled when you return the car.',
    contentImageUrl: '',
  },
])

export function quickReplyRoutes(api: Api) {
  api.get('/app/quickReply/categoryList', CHAT, () => ok(categories))

  // Both filters are optional and combine. The category arrives as text and is converted before
  // the strict comparison. The title is trimmed and matched without regard to case anywhere in the
  // entry's title, and an empty one matches every entry. For example, categoryId 4 with the title
  // " etc " leaves only the reply on ETC tolls.
  api.get('/app/quickReply/list', CHAT, ({ tenant, query: { categoryId, title = '' } }) =>
    ok(
      quickReplies(tenant).rows.filter(
        (entry) =>
          (!categoryId || entry.categoryId === Number(categoryId)) &&
          entry.title.toLowerCase().includes(title.trim().toLowerCase()),
      ),
    ),
  )
}
