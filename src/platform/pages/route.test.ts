/*
 * Checks that what buildRoute encodes comes back unchanged from parseRoute, and how parseRoute
 * reads addresses typed by hand.
 */
import { expect, it } from 'vitest'
import { buildRoute, parseRoute } from './route'

it.each(['+81 90', '../a?b=c&d#e', '100%', '%E6%9D%B1', '東京'])(
  'hands %j to the next page as it was',
  (value) => {
    // `gone` is undefined, so buildRoute leaves it out.
    expect(parseRoute(buildRoute('/pages/a', { value, gone: undefined })).query).toEqual({ value })
  },
)

it('reads a typed address leniently, and the first of a repeated name', () => {
  expect(parseRoute('pages/a?id=1&id=2&rate=100%&flag&url=/b?c=d')).toEqual({
    path: '/pages/a',
    query: { id: '1', rate: '100%', flag: '', url: '/b?c=d' },
  })
})
