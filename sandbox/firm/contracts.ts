/*
 * Seeds each tenant with a single rental contract, its terms written out in four languages as
 * small HTML fragments.
 */
import { defineCollection } from '../core/collection.ts'

/**
 * The list element numbers the clauses, so their order is what the reader sees. Text goes in
 * without escaping and must already be valid HTML.
 */
const terms = (title: string, ...clauses: string[]) =>
  `<p>##</p><h3>${title}</h3><ol>${clauses.map((clause) => `<li>${clause}</li>`).join('')}</ol>`

/**
 * The four versions carry the same four clauses in the same order; change a clause in all of them
 * together.
 */
const pickUpContract = {
  type: 2,
  descriptionZh: terms(
    '汽车租赁合同',
    '仅限登记的驾驶人驾驶本车，驾驶时须携带在日本有效的驾驶证。',
    '请在约定时间加满油后还车，超时将收取延长费用。',
    '发生事故时，请立即报警并联系门店。',
    '高速通行费及违章罚款由承租人承担。车内禁止吸烟。',
  ),
  descriptionEn: terms(
    'Car rental agreement',
    'Only registered drivers may drive, and must carry a licence valid in Japan.',
    'Return the car on time with a full tank. Late returns are charged.',
    'After any accident, call the police and the store at once.',
    'Tolls and fines are paid by the renter. No smoking in the car.',
  ),
  descriptionJp: terms(
    'レンタカー貸渡約款',
    '運転は登録された運転者に限り、日本で有効な免許証を携帯してください。',
    '返却時刻までに満タンでご返却ください。超過分は延長料金を申し受けます。',
    '事故の際は、直ちに警察と店舗へご連絡ください。',
    '通行料金および反則金は借受人の負担です。車内は禁煙です。',
  ),
  descriptionKr: terms(
    '렌터카 대여 약관',
    '등록된 운전자만 운전할 수 있으며, 일본에서 유효한 면허증을 소지해야 합니다.',
    '반납 시간까지 연료를 가득 채워 반납해 주세요. 초과 시 연장 요금이 부과됩니다.',
    '사고 발생 시 즉시 경찰과 매장에 연락해 주세요.',
    '통행료와 범칙금은 임차인이 부담합니다. 차내는 금연입니다.',
  ),
}

export const contracts = defineCollection<typeof pickUpContract & { id: number }>('contracts', () => [
  pickUpContract,
])
