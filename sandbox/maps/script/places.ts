/** Name, other names that a search finds, address, latitude, longitude. */
const table: [string, string, string, number, number][] = [
  ['東京駅', 'Tokyo Station 东京站', '東京都千代田区丸の内1-9-1', 35.6812, 139.7671],
  ['丸の内ビルディング', 'Marunouchi Building', '東京都千代田区丸の内2-4-1', 35.6811, 139.7638],
  ['東京中央郵便局', 'Tokyo Central Post Office', '東京都千代田区丸の内2-7-2', 35.6797, 139.7649],
  ['東京国際フォーラム', 'Tokyo International Forum', '東京都千代田区丸の内3-5-1', 35.6769, 139.7635],
  ['日本橋', 'Nihonbashi 日本桥', '東京都中央区日本橋1丁目', 35.684, 139.7745],
  ['有楽町駅', 'Yurakucho Station', '東京都千代田区有楽町2-9', 35.6751, 139.7633],
  ['東京タワー', 'Tokyo Tower 东京塔', '東京都港区芝公園4-2-8', 35.6586, 139.7454],
  ['増上寺', 'Zojoji Temple', '東京都港区芝公園4-7-35', 35.6574, 139.7483],
  ['浅草寺', 'Sensoji Temple Asakusa', '東京都台東区浅草2-3-1', 35.7148, 139.7967],
  ['新宿駅', 'Shinjuku Station 新宿站', '東京都新宿区新宿3-38-1', 35.6896, 139.7006],
  ['羽田空港 第3ターミナル', 'Haneda Airport 羽田机场', '東京都大田区羽田空港2-6-5', 35.5444, 139.7686],
  ['成田空港 第1ターミナル', 'Narita Airport 成田机场', '千葉県成田市三里塚御料牧場1-1', 35.7647, 140.3863],
  ['成田空港 第2ターミナル', 'Narita Airport 成田机场', '千葉県成田市古込1-1', 35.7731, 140.3881],
  ['成田空港 第3ターミナル', 'Narita Airport 成田机场', '千葉県成田市取香上人塚148-1', 35.7778, 140.3856],
  ['空港第2ビル駅', 'Airport Terminal 2 Station', '千葉県成田市古込', 35.7737, 140.3874],
  ['東成田駅', 'Higashi-Narita Station', '千葉県成田市古込込前124', 35.7701, 140.3872],
  ['成田駅', 'Narita Station 成田站', '千葉県成田市花崎町839', 35.7776, 140.3137],
  ['成田山新勝寺', 'Naritasan Shinshoji Temple', '千葉県成田市成田1', 35.786, 140.3183],
]

/**
 * Ids come from the row's place in the table, counted from 1: the first row is place-1 and the
 * last place-18. A row put in the middle therefore shifts the ids of all rows after it, while one
 * added at the end leaves them alone. The searches filter this array into a new one before
 * sorting, so its order holds.
 */
export const places = table.map(([name, aliases, address, lat, lng], index) => ({
  id: `place-${index + 1}`,
  name,
  aliases,
  address,
  lat,
  lng,
}))

/**
 * Has plain lat and lng numbers, so it passes as a Position as it stands.
 */
export type Place = (typeof places)[number]
