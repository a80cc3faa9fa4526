import { expect, test } from 'vitest'
import { downloadAddress, storeAddress } from './address'
import { releaseNotes } from './notes'
import { normalizeVersionInfo } from './version'

const ROOT = 'http://api.example:38080/admin-api/'

test.each([
  ['/admin-api/files/a.apk', 'http://api.example:38080/admin-api/files/a.apk', ''],
  [' files/a.apk ', 'http://api.example:38080/admin-api/files/a.apk', ''],
  ['/files/a.apk', 'http://api.example:38080/admin-api/files/a.apk', ''],
  ['//cdn.example/a.apk', 'https://cdn.example/a.apk', 'https://cdn.example/a.apk'],
  ['itms-apps://apps.apple.com/app/id1', '', 'itms-apps://apps.apple.com/app/id1'],
  ['http://api.example/a.apk', '', ''],
  ['http://api.example:38080@evil.example/a.apk', '', ''],
  ['blob:http://api.example:38080/a', '', ''],
  ['file:///sdcard/a.apk', '', ''],
  ['javascript:alert(1)', '', ''],
  [' ', '', ''],
])('%j is downloaded from %j and opened as %j', (given, download, store) => {
  expect([downloadAddress(given, ROOT), storeAddress(given, ROOT)]).toEqual([download, store])
})

test.each([
  [
    { url: '/a.WGT?v=2', version: '1.1', versionCode: '105' },
    { updateType: 2, versionName: '1.1', versionCode: 105 },
  ],
  [
    { downloadUrl: '/get?file=a.wgt', forceUpdate: '1' },
    { updateType: 1, forceUpdate: 1, versionCode: 0 },
  ],
  [
    { downloadUrl: '/a.wgt', updateType: '1', forceUpdate: 2 },
    { updateType: 1, forceUpdate: 0 },
  ],
])('the release %j is read as %j', (data, info) => {
  expect(normalizeVersionInfo(data)).toMatchObject(info)
})

test.each([
  [{ updateContentZhTw: ' ', updateContentZhHant: '欄位', updateContentI18n: { zhTW: '表' } }, ['• 欄位']],
  [{ updateContentMap: '{"zh":"简","traditional":"繁"}', updateContent: 'plain' }, ['• 繁']],
  [{ localeContent: { ja: '日', en: 'English', default: 'other' } }, ['• English']],
  [{ updateContentI18n: '{broken', updateContent: ' one \r\n\n two' }, ['• one', '• two']],
  [{}, ['• 修復已知問題，提升使用體驗']],
])('the notes of %j in Traditional Chinese are %j', (release, lines) => {
  expect(releaseNotes(release, 'zh-TW')).toEqual(lines)
})
