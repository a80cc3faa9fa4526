import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { TENANT_NOT_FOUND } from '@/api/loginApi'
import { appConfig, featureFlags } from '@/config'
import { showModal } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { getRefreshToken, getTenantId, getToken } from '@/utils/auth'
import { NETWORK_ERROR } from '@/utils/request'
import { DEFAULT_AVATAR, useUserStore } from '.'
import { getCurrentUserDisplayName } from './displayName'
import { userHooks } from './hooks'

vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showModal: vi.fn() }))

const ken = { id: 5, userId: 9, username: 'ken', nickname: 'Ken', avatar: '/a.png', isDispatcher: '1' }
const usualReplies = {
  'resolve-tenant': { data: { tenantId: 7 } },
  login: { data: { accessToken: 'T', refreshToken: 'R', expiresTime: 99 } },
  'get-permission-info': { data: { user: ken, roles: ['driver'], permissions: ['p'], menuIds: [1] } },
  logout: { data: true },
  'refresh-token': { code: 401 },
}

function serve(replies: Partial<Record<keyof typeof usualReplies, unknown>> = {}) {
  const byName: Record<string, unknown> = { ...usualReplies, ...replies }
  return fakeServer(({ line }) => byName[/auth\/([\w-]+)/.exec(line)?.[1] ?? ''])
}

function startApp() {
  setActivePinia(createPinia())
  return useUserStore()
}

async function signedInUser() {
  serve()
  const user = startApp()
  await user.Login({ username: 'ken', password: 'pw' })
  await user.GetInfo()
  return user
}

beforeEach(() => {
  storage.clear()
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

describe('Login', () => {
  it('finds the tenant without the last one, then signs in there', async () => {
    const user = await signedInUser()
    const calls = serve({ 'resolve-tenant': { tenantId: 8 } })
    await user.Login({ username: ' mia ', password: ' pw ' })
    expect(calls.map(({ headers, body }) => [headers['tenant-id'], headers.Authorization, body])).toEqual([
      [undefined, undefined, { username: 'mia', password: ' pw ' }],
      ['8', undefined, { username: 'mia', password: ' pw ', loginTerminal: 31 }],
    ])
    expect([user.token, getToken(), getTenantId()]).toEqual(['T', 'T', '8'])
  })

  it('stops at an account without a tenant', async () => {
    const calls = serve({ 'resolve-tenant': { data: null } })
    await expect(startApp().Login({ username: 'x', password: 'y' })).rejects.toBe(TENANT_NOT_FOUND)
    expect([calls.length, storage.keys()]).toEqual([1, []])
  })

  it('leaves the next user nothing of the last', async () => {
    const user = await signedInUser()
    serve({ login: { data: { token: 'T2' } } })
    await user.Login({ username: 'mia', password: 'pw' })
    const blank = { token: 'T2', userId: '', name: '', nick: '', avatar: '', roles: [], permissions: [] }
    expect(user.$state).toMatchObject(blank)
    expect(startApp().$state).toMatchObject(blank)
    expect(getRefreshToken()).toBe('')
  })
})

describe('GetInfo', () => {
  it('keeps the user over a restart', async () => {
    await signedInUser()
    expect(startApp().$state).toEqual({
      token: 'T',
      userId: 5,
      name: 'ken',
      nick: 'Ken',
      avatar: `${appConfig.baseUrl}/a.png`,
      roles: ['driver'],
      permissions: ['p'],
      menuIds: [1],
      isDispatcher: '1',
    })
  })

  const menus = [{ id: 1, children: [{ children: [{ menuId: '2' }] }] }, { id: 'x' }]
  it.each([
    [
      { user: {}, permissions: ['p'] },
      { roles: ['ROLE_DEFAULT'], permissions: ['p'], avatar: DEFAULT_AVATAR, isDispatcher: '0' },
    ],
    [{ user: { nickName: 'N', avatar: 'https://x/a' } }, { nick: 'N', avatar: 'https://x/a' }],
    [{ user: {}, snapshot: { menuIds: ['3', 'x', 4] }, menuIds: [1] }, { menuIds: [3, 4] }],
    [{ user: {}, menuIds: [], menus }, { menuIds: [] }],
    [{ user: {}, menus }, { menuIds: [1, 2] }],
  ])('reads %j', async (data, expected) => {
    serve({ 'get-permission-info': { data } })
    const user = startApp()
    await user.GetInfo()
    expect(user.$state).toMatchObject(expected)
  })

  it.each(['', 'OK', {}, { code: 0, data: null }])('keeps the user when the answer is %j', async (body) => {
    const user = await signedInUser()
    serve({ 'get-permission-info': typeof body === 'string' ? new Response(body) : body })
    await expect(user.RefreshInfo()).rejects.toBe(NETWORK_ERROR)
    expect([user.userId, startApp().permissions]).toEqual([5, ['p']])
  })

  it.each([
    [true, 1],
    [false, 0],
  ])('with messaging %s starts the socket %i times; a refresh never does', async (isOn, times) => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    vi.spyOn(featureFlags, 'isFeatureEnabled').mockReturnValue(isOn)
    const start = vi.fn()
    onTestFinished(userHooks.readyForMessaging.on(start))
    await (await signedInUser()).RefreshInfo()
    expect(start).not.toHaveBeenCalled()
    vi.advanceTimersByTime(100)
    expect(start).toHaveBeenCalledTimes(times)
  })

  it('stores nothing when the answer comes after logout', async () => {
    const user = await signedInUser()
    const info = heldReply()
    serve({ 'get-permission-info': info.reply })
    const loading = user.GetInfo()
    await user.LogOut()
    info.release(usualReplies['get-permission-info'])
    await expect(loading).rejects.toBeTypeOf('string')
    expect([user.roles, storage.keys()]).toEqual([[], []])
  })
})

describe('LogOut', () => {
  it.each([
    ['accepts', { code: 0 }],
    ['no longer knows the session', { code: 401 }],
  ])('cleans up when the server %s, whatever the listeners do', async (_, logout) => {
    const user = await signedInUser()
    const calls = serve({ logout })
    const seen: unknown[] = []
    const failAfter = (note: unknown) => Promise.reject(seen.push(note))
    onTestFinished(userHooks.beforeLogout.on(() => failAfter([getToken(), calls.length])))
    onTestFinished(userHooks.loggedOut.on(failAfter))

    await user.LogOut()
    expect(seen).toEqual([['T', 0], 5])
    expect(user.$state).toMatchObject({
      token: '',
      roles: [],
      permissions: [],
      menuIds: [],
      isDispatcher: '',
    })
    expect(storage.keys()).toEqual([])
    expect(showModal).not.toHaveBeenCalled()
  })

  it('lets a user go whose session has lapsed, also while no renewal is answered', async () => {
    const user = await signedInUser()
    serve({ logout: { code: 401 }, 'refresh-token': { code: 500, msg: '系统异常' } })
    await user.LogOut()
    expect(storage.keys()).toEqual([])
  })

  it('keeps the session after any other failure', async () => {
    const user = await signedInUser()
    serve({ logout: { code: 500 } })
    await expect(user.LogOut()).rejects.toMatchObject({ code: 500 })
    expect([user.roles, getToken(), getTenantId()]).toEqual([['driver'], 'T', '7'])
  })
})

it('names the user by the first name that is not blank', () => {
  expect(getCurrentUserDisplayName({ nick: ' ', name: ' ken ' })).toBe('ken')
  expect(getCurrentUserDisplayName()).toBe('')
  storage.set('ustore_nick', 'Ken')
  expect(getCurrentUserDisplayName({ nick: '', name: '' })).toBe('Ken')
})
