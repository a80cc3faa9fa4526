import { expect, it, vi } from 'vitest'
import { socketAddress } from '@/utils/websocket/address'

it.each([
  {
    given: { APP_BASE_URL: 'https://api.example/admin-api/' },
    root: 'https://api.example/admin-api',
    socket: 'wss://api.example',
  },
  {
    given: { APP_BASE_URL: 'http://api.example:81/admin-api' },
    root: 'http://api.example:81/admin-api',
    socket: 'ws://api.example:81',
  },
  {
    given: { APP_BASE_URL: '/admin-api' },
    root: 'https://staff.example:8443/admin-api',
    socket: 'wss://staff.example:8443',
  },
  {
    given: { APP_SERVER_HOST: 'api.example' },
    root: 'http://api.example:38080/admin-api',
    socket: 'ws://api.example:38080',
  },
  {
    given: { APP_BASE_URL: '/admin-api', APP_WS_HOST: 'chat.example:9' },
    root: 'https://staff.example:8443/admin-api',
    socket: 'wss://chat.example:9',
  },
  {
    given: { APP_BASE_URL: 'https://api.example/admin-api', APP_WS_HOST: 'localhost:8080' },
    root: 'https://api.example/admin-api',
    socket: 'wss://api.example',
  },
])('with $given the root is $root and the socket goes to $socket', async ({ given, root, socket }) => {
  for (const [name, value] of Object.entries(given)) vi.stubEnv(name, value)
  vi.stubGlobal('location', new URL('https://staff.example:8443/#/pages/login'))
  vi.resetModules()
  const { appConfig } = await import('./config')
  expect(appConfig.baseUrl).toBe(root)
  expect(socketAddress(appConfig, 4, 't')).toBe(`${socket}/websocket/im/4/1?token=t`)
})
