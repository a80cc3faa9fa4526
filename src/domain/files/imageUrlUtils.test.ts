/*
 * Checks how image values of many shapes become lists of plain addresses, and how store addresses
 * are rewritten. The reading cases go through toImageUrlList, which recurses into texts, lists and
 * records and then drops duplicates. The others check the address helpers beneath it and the form
 * shaping built on it.
 */
import { expect, it } from 'vitest'
import { normalizeFormImageFields, normalizeImageUrl, toImageUrlList } from './imageUrlUtils'
import { buildRemoteUrl, objectKeyOf, stripMogrParam } from './objectStore'

const looping: Record<string, unknown> = { result: { url: 'a' } }
// The reader tries `response` before `result`, so it meets this record again first. The visited
// set makes that second meeting yield nothing, and the search goes on to `result`.
looping.response = looping

it.each<[string, unknown, string[]]>([
  ['a comma-separated text', ' a , ,b,a', ['a', 'b']],
  [
    'addresses that hold commas themselves',
    ['https://s/a, b.jpg', 'https://s/c,d.jpg , https://s/e.jpg,'],
    ['https://s/a, b.jpg', 'https://s/c,d.jpg', 'https://s/e.jpg'],
  ],
  ['a data address', 'data:image/png;base64,AA,BB', ['data:image/png;base64,AA,BB']],
  ['a JSON list of records', '[{"url":"a"},{"url":"b"}]', ['a', 'b']],
  ['a bracketed text that is no JSON', '[a].jpg', ['[a].jpg']],
  ['a nested reply', { response: { data: { url: 'a' } } }, ['a']],
  ['a later record whose first member is empty', ['a', { url: '', previewUrl: 'b' }], ['a', 'b']],
  ['a later record that repeats an address', ['a', { url: 'a', previewUrl: 'local' }], ['a']],
  ['a record that contains itself', looping, ['a']],
  ['values without an address', [7, true, null, { name: 'a', file: 'b' }], []],
])('reads %s', (_, value, urls) => {
  expect(toImageUrlList(value)).toEqual(urls)
})

it('moves the bucket of a path-style address into its host', () => {
  const hosted = 'https://fleet-1.cos.ap-tokyo.myqcloud.com/a/b.jpg?x=1#top'
  // The match ignores case, and the host is rebuilt with the label from the build settings, so
  // "COS" comes out as "cos". A hosted address starts with its bucket, no longer matches, and
  // stays as it is.
  expect(normalizeImageUrl(' https://COS.ap-tokyo.myqcloud.com/fleet-1/a/b.jpg?x=1#top')).toBe(hosted)
  expect(normalizeImageUrl(hosted)).toBe(hosted)
})

it('shapes the image fields of a copy', () => {
  const form = { photo: 'a,b', carKey: ['k'], remark: 'x,y' }
  const shaped = normalizeFormImageFields(form, ['photo', 'oilPhoto'], ['carKey', 'sign'])
  // Fields that the form lacks are still added, as an empty list or an empty text.
  expect(shaped).toEqual({ photo: ['a', 'b'], oilPhoto: [], carKey: 'k', sign: '', remark: 'x,y' })
  expect(form.photo).toBe('a,b')
})

it.each([
  ['https://s/a.jpg?imageMogr2/format/jpg', 'https://s/a.jpg'],
  ['https://s/a.jpg?imageMogr2/format/jpg&sign=1', 'https://s/a.jpg?sign=1'],
  ['https://s/a.jpg?w=1&IMAGEMOGR2/strip&sign=1', 'https://s/a.jpg?w=1&sign=1'],
])('strips the processing instruction of %s', (url, stripped) => {
  expect(stripMogrParam(url)).toBe(stripped)
})

it('goes from a key to its address and back', () => {
  expect(buildRemoteUrl(' s.example', '/images//a b.jpg')).toBe('https://s.example/images/a%20b.jpg')
  // Empty path segments are dropped, so a key of slashes alone counts as no key.
  expect(buildRemoteUrl('s.example', '//')).toBe('')
  expect(objectKeyOf('https://s.example/images/a%20b.jpg?sign=1')).toBe('images/a b.jpg')
  // The lone "%" cannot be decoded, so the key stays as written.
  expect(objectKeyOf('bucket.example.com/images/100%.jpg')).toBe('images/100%.jpg')
})
