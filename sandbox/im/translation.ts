import { refuse } from '../core/reply.ts'

const LANGUAGES = ['cn', 'ja', 'en', 'ko', 'cht']

/** Lines of the seeded chats, in the order of `LANGUAGES`. */
const phrases = [
  [
    '客人已经到了，请到到达大厅',
    'お客様が到着しました。到着ロビーへお願いします',
    'The customer is here. Please go to the arrivals hall',
    '고객님이 도착했습니다. 도착 로비로 가 주세요',
    '客人已經到了，請到入境大廳',
  ],
  [
    '你好，可以续租一天吗？',
    'こんにちは。1日延長できますか？',
    'Hello, can I extend my rental by one day?',
    '안녕하세요, 하루 연장할 수 있나요?',
    '你好，可以續租一天嗎？',
  ],
  [
    '可以加一个儿童座椅吗？',
    'チャイルドシートを追加できますか？',
    'Can I add a child seat?',
    '카시트를 추가할 수 있나요?',
    '可以加一個兒童座椅嗎？',
  ],
]

function languageOf(text: string) {
  if (/\p{Script=Hangul}/u.test(text)) return 'ko'
  if (/[\p{Script=Hiragana}\p{Script=Katakana}]/u.test(text)) return 'ja'
  return /\p{Script=Han}/u.test(text) ? 'cn' : 'en'
}

/** Knows a few phrases; any other text comes back as it is, after the target language's code: "(ja) …". */
export function translate(text: string, toLang: string) {
  if (!LANGUAGES.includes(toLang)) refuse('不支持的目标语言')
  const known = phrases.find((phrase) => phrase.includes(text))?.[LANGUAGES.indexOf(toLang)]
  return { translatedText: known ?? `(${toLang}) ${text}`, fromLang: languageOf(text), toLang }
}
