/*
 * Checks which addresses may be framed by an app at `APP`, with and without a single allowed
 * server.
 */
import { expect, test } from 'vitest'
import { frameAddress } from './frameAddress'

const APP = 'https://localhost'

test.each([
  'javascript:alert(1)',
  'data:text/html,x',
  'file:///etc/hosts',
  '//site.example',
  '/#/pages/login',
  'https://',
  'HTTPS://LOCALHOST:443/x',
  'https://site.example@localhost/',
])('%s is not framed', (src) => expect(frameAddress(src, APP)).toBe(''))

// In the last row api.example is just the user name before the @; the host is site.example.
test.each([
  ['https://api.example/privacy', 'https://api.example/privacy'],
  ['https://site.example/', ''],
  ['https://api.example.site.example/', ''],
  ['https://api.example@site.example/', ''],
])('with a server alone allowed, %s becomes "%s"', (src, address) =>
  expect(frameAddress(src, APP, 'https://api.example/admin-api')).toBe(address),
)

test('another site is framed with its query', () => {
  expect(frameAddress('https://site.example/a?b=1&c=%26', APP)).toBe('https://site.example/a?b=1&c=%26')
})
