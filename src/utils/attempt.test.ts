import { expect, it, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { fakeServer } from '@/testing/fakeServer'
import { attempt, tellFailure } from './attempt'
import { removeToken, setToken } from './auth'
import { http, NETWORK_ERROR } from './request'

vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showModal: vi.fn() }))

const read = () => http.get('/x')
const write = () => http.post('/x')

it.each([
  ['a refused read, of which nobody has heard', read, { code: 403 }, undefined, ['暂无权限']],
  ['a reason that the request function has told', write, { code: 500, msg: '已满' }, undefined, ['已满']],
  ['the same in the words of the page', write, { code: 500, msg: '已满' }, 'all', ['已满', '失败']],
  ['no connection', write, {}, undefined, [NETWORK_ERROR.msg]],
  ['no connection, in the words of the page', write, {}, 'network', [NETWORK_ERROR.msg, '失败']],
  ['a fault of ours', () => Promise.reject(new Error('x')), {}, undefined, ['失败']],
] as const)('says once why a call has failed: %s', async (_, call, reply, over, toasts) => {
  vi.clearAllMocks()
  fakeServer(() => reply)
  const outcome = await attempt<unknown>(call())
  if (!outcome.ok) tellFailure(outcome, '失败', over)
  expect(vi.mocked(showToast).mock.calls.map(([text]) => text)).toEqual(toasts)
})

it('says nothing to whoever has signed in since', async () => {
  vi.clearAllMocks()
  setToken({ accessToken: 'mine' })
  const failing = attempt(Promise.reject(new Error('x')))
  removeToken()
  setToken({ accessToken: 'theirs' })
  const outcome = await failing
  if (!outcome.ok) tellFailure(outcome, '失败')
  expect(showToast).not.toHaveBeenCalled()
})
