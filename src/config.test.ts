import { expect, it, vi } from 'vitest'

it.each([
  [{ APP_BASE_URL: 'https://api.example/admin-api/' }, 'https://api.example/admin-api', 'wss://api.example'],
  [
    { APP_BASE_URL: 'http://api.example:81/admin-api' },
    'http://api.example:81/admin-api',
    'ws://api.example:81',
  ],
  [{ APP_BASE_URL: '/admin-api' }, 'https://staff.example:8443/admin-api', 'wss://staff.example:8443'],
  [{ APP_SERVER_HOST: 'api.example' }, 'http://api.example:38080/admin-api', 'ws://api.example:38080'],
  [
    { APP_BASE_URL: '/admin-api', APP_WS_HOST: 'chat.example:9' },
    'https://staff.example:8443/admin-api',
    'wss://chat.example:9',
  ],
  [
    { APP_BASE_URL: 'https://api.example/admin-api', APP_WS_HOST: 'localhost:8080' },
    'https://api.example/admin-api',
    'wss://api.example',
  ],
])('with %j the API root is %s and the socket goes to %s', async (settings, root, socket) => {
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value)
  vi.stubGlobal('location', new URL('https://staff.example:8443/#/pages/login'))
  vi.resetModules()
  const { appConfig } = await import('./config')
  const { socketAddress } = await import('@/utils/websocket/address')
  expect(appConfig.baseUrl).toBe(root)
  expect(socketAddress(4, 't')).toBe(`${socket}/websocket/im/4/1?token=t`)
})
