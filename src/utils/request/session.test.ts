/*
 * Runs `request` against a fake server to see what becomes of calls that meet 401. `beforeEach`
 * signs a user in with the token "old", which `serverWith` refuses until a renewal brings "new".
 * The tests compare what the calls end with, which requests the server recorded, and whether the
 * dialog, the toast or the login page came up. Replies held back with `heldReply` fix the order of
 * events, such as a logout during a renewal.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { showModal, showToast } from '@/platform/feedback'
import { reLaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { getRefreshToken, getToken, removeAccessToken, removeToken, setToken } from '@/utils/auth'
import { errorText, request, SESSION_EXPIRED, setSessionHandlers } from '.'
import { NETWORK_ERROR } from './errors'

/**
 * Hoisted because `vi.mock` moves above the imports, where a plain constant would not exist yet.
 * Tests change `path` on this one object to put the user on another page.
 */
const topPage = vi.hoisted(() => ({ path: '', query: {} }))
vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showModal: vi.fn() }))
vi.mock('@/platform/pages', () => ({ getTopPage: () => topPage, reLaunch: vi.fn() }))

const handlers = { onTokenRenewed: vi.fn(), logOut: vi.fn() }
const renewed = { code: 0, data: { accessToken: 'new', refreshToken: 'R2' } }

/** Only the renewed token is accepted. */
const serverWith = (renewal: () => unknown) =>
  fakeServer(({ line, headers }) => {
    if (line.includes('refresh-token')) return renewal()
    return headers.Authorization === 'Bearer new' ? { code: 0, data: line } : { code: 401 }
  })

const outcomes = (...urls: string[]) =>
  Promise.all(urls.map((url) => request({ url }).then(({ data }) => data, errorText)))

beforeEach(() => {
  // Comes before the spy on the console, as a reset afterwards would undo its silence.
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  storage.clear()
  topPage.path = '/pages/order/index'
  // The "+" shows whether the query encodes the token: sent raw it would read as a space, so
  // `R%2B1` must arrive.
  setToken({ accessToken: 'old', refreshToken: 'R+1', tenantId: 7 })
  setSessionHandlers(handlers)
})

describe('an expired session', () => {
  it('is renewed once for all calls, whatever the status of the renewal', async () => {
    const calls = serverWith(() => Response.json(renewed, { status: 500 }))
    expect(await outcomes('/a', '/admin/car/5')).toEqual(['GET /a', 'GET /car/manager/get?id=5'])
    expect(calls.filter(({ line }) => line.startsWith('POST'))).toEqual([
      { line: 'POST /system/auth/refresh-token?refreshToken=R%2B1', headers: { 'tenant-id': '7' } },
    ])
    // Two refused calls, one shared renewal and two repeats: 2 + 1 + 2.
    expect(calls).toHaveLength(5)
    expect(getRefreshToken()).toBe('R2')
    expect(handlers.onTokenRenewed).toHaveBeenCalledExactlyOnceWith('new')
  })

  // The third column counts renewals, 1 when left out. "bad" differs from "old", so the calls are
  // repeated with it; they meet 401, renew a second time, receive "bad" again and give up because
  // the token has not changed.
  it.each([
    ['is refused', () => ({ code: 401 })],
    ['is refused by its status alone', () => new Response('', { status: 401 })],
    ['is refused without an envelope', () => Response.json({ error: 'invalid_grant' }, { status: 400 })],
    ['brings no token', () => ({ code: 0, data: {} })],
    ['brings a token that fails too', () => ({ code: 0, data: { accessToken: 'bad' } }), 2],
  ])('asks once when the renewal %s, and leaves for the login page', async (_, renewal, renewals = 1) => {
    // The dialog stays unanswered until both calls have ended. That keeps `sessionDialogOpen` up
    // while the second call fails, which must then not ask again.
    const answer = heldReply()
    vi.mocked(showModal).mockImplementation(() => answer.reply.then(Boolean))
    const calls = serverWith(renewal)

    expect(await outcomes('/a', '/b')).toEqual([SESSION_EXPIRED, SESSION_EXPIRED])
    expect(calls.filter(({ line }) => line.startsWith('POST'))).toHaveLength(renewals)
    expect(showModal).toHaveBeenCalledOnce()

    answer.release(true)
    await vi.waitFor(() => expect(reLaunch).toHaveBeenCalledWith('/pages/login'))
    expect(handlers.logOut).toHaveBeenCalledOnce()
  })

  // None of these answers refuses the refresh token, so the renewal ends as "unanswered" and
  // nobody is asked to sign in.
  it.each([
    ['no reply', () => Promise.reject(new Error('could not reach ?refreshToken=R%2B1'))],
    ['nothing', () => new Response('')],
    ['no content', () => new Response(null, { status: 204 })],
    ["a gateway's page", () => new Response('<html>Bad Gateway', { status: 502 })],
    ["a gateway's record", () => Response.json({ error: 'unavailable' }, { status: 503 })],
    ["the server's own failure", () => ({ code: 500, msg: '系统异常' })],
    ["a busy server's answer", () => ({ code: 429, msg: '请求过于频繁' })],
  ])(
    'may still be good when the renewal gets %s: the calls fail as without a network',
    async (_, renewal) => {
      serverWith(renewal)
      expect(await outcomes('/a', '/b')).toEqual([NETWORK_ERROR.msg, NETWORK_ERROR.msg])
      expect(showToast).toHaveBeenCalledWith(NETWORK_ERROR.msg, expect.anything())
      expect(showModal).not.toHaveBeenCalled()
      expect(console.warn).not.toHaveBeenCalledWith(expect.anything(), expect.any(Error))
    },
  )

  it('is not renewed again for a 401 that comes late, which would end the new token too', async () => {
    const late = heldReply()
    const calls = fakeServer(({ line, headers }) => {
      if (line.includes('refresh-token')) return renewed
      if (headers.Authorization === 'Bearer new') return { code: 0, data: line }
      return line === 'GET /late' ? late.reply : { code: 401 }
    })
    // Leaves with "old" and stays unanswered while `/a` renews. When its 401 arrives the stored
    // token is already "new", so `withRenewal` repeats the call straight away.
    const outcome = outcomes('/late')
    await outcomes('/a')
    late.release({ code: 401 })
    expect(await outcome).toEqual(['GET /late'])
    expect(calls.filter(({ line }) => line.startsWith('POST'))).toHaveLength(1)
  })

  it("goes on with another tab's token when both have renewed it together", async () => {
    const calls = fakeServer(({ line, headers }) => {
      if (line.includes('refresh-token')) return renewed
      // Plays the other tab, which stores its own token while a call with "new" is under way. Four
      // requests result: "old" refused, the renewal, "new" refused, "newest" accepted. The changed
      // token spares a second renewal.
      if (headers.Authorization === 'Bearer new') setToken('newest')
      return headers.Authorization === 'Bearer newest' ? { code: 0, data: line } : { code: 401 }
    })
    expect(await outcomes('/a')).toEqual(['GET /a'])
    expect([calls.length, getToken()]).toEqual([4, 'newest'])
    expect(showModal).not.toHaveBeenCalled()
  })

  it('stays on the page when the logout fails, and may ask again', async () => {
    vi.mocked(showModal).mockResolvedValue(true)
    // This rejection makes `offerSignIn` skip `reLaunch`, yet its `finally` lowers the flag, so
    // the second expired call can ask again.
    handlers.logOut.mockRejectedValue('offline')
    serverWith(() => ({ code: 401 }))
    await outcomes('/a')
    await outcomes('/a')
    expect(showModal).toHaveBeenCalledTimes(2)
    expect(reLaunch).not.toHaveBeenCalled()
  })

  it('is not renewed by a call that went without an access token', async () => {
    removeAccessToken()
    const calls = serverWith(() => renewed)
    expect(await outcomes('/a')).toEqual([SESSION_EXPIRED])
    expect([calls.length, getToken()]).toEqual([1, ''])
  })

  it('is not renewed for the sign-in calls, and the login page asks nothing', async () => {
    topPage.path = '/pages/login'
    const calls = serverWith(() => renewed)
    await expect(request({ url: '/x', headers: { isToken: false } })).rejects.toBe(SESSION_EXPIRED)
    await expect(request({ url: '/system/auth/login' })).rejects.toMatchObject({ code: 401 })
    expect(calls).toHaveLength(2)
    expect(showModal).not.toHaveBeenCalled()
  })
})

describe('a reply that outlives its session', () => {
  it('does not bring the session back', async () => {
    const renewal = heldReply()
    const calls = serverWith(() => renewal.reply)
    const outcome = outcomes('/a')
    // The second request is the renewal, so the logout below falls while it is under way. `renew`
    // then finds the session gone and drops the token it was given.
    await vi.waitFor(() => expect(calls).toHaveLength(2))
    removeToken()
    renewal.release(renewed)

    expect(await outcome).toEqual([SESSION_EXPIRED])
    expect([getToken(), calls.length]).toEqual(['', 2])
    expect(showModal).not.toHaveBeenCalled()
  })

  it.each([{ code: 0, data: 'theirs' }, { code: 500 }])('is dropped unseen: %j', async (reply) => {
    fakeServer(() => reply)
    const outcome = outcomes('/a')
    removeToken()
    expect(await outcome).toEqual([SESSION_EXPIRED])
    expect(showToast).not.toHaveBeenCalled()
  })

  it('is not repeated in the name of the next user', async () => {
    const calls = serverWith(() => renewed)
    const outcome = outcomes('/a')
    removeToken()
    // The stored token now differs from the one sent, just as after a renewal; only the session
    // check keeps the call from being repeated as the next user.
    setToken({ accessToken: 'next', refreshToken: 'R3' })
    expect(await outcome).toEqual([SESSION_EXPIRED])
    expect(calls).toHaveLength(1)
  })
})
