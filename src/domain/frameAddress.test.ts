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

test('another site is framed with its query', () => {
  expect(frameAddress('https://site.example/a?b=1&c=%26', APP)).toBe('https://site.example/a?b=1&c=%26')
})
