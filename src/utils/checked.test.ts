import { beforeEach, expect, it, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { checkEdit } from './checked'
import { NETWORK_ERROR } from './request'

vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showModal: vi.fn() }))
vi.mock('./pause', () => ({ pause: async () => {} }))
beforeEach(() => vi.clearAllMocks())

const opened = { id: 1, status: 0, oilMoney: 4200, remark: '', age: 1 }
type Claim = typeof opened

const told = () => vi.mocked(showToast).mock.lastCall?.[0]

/** Saves the claim with this `oilMoney` while the server holds `now`. Resolves what was sent, if anything. */
async function save(claim: Claim, oilMoney: number, now: Claim | null, failure?: unknown) {
  const send = vi.fn((_record: Claim) => (failure ? Promise.reject(failure) : Promise.resolve()))
  const edit = { opened: claim, mine: { ...claim, oilMoney } }
  await Promise.allSettled([checkEdit(async () => now, edit, send)])
  return send.mock.lastCall?.[0]
}

it.each([
  ['stays after a try that was refused: the office has entered it', { code: 500, msg: '已满' }, 5300],
  ['is taken back after a try without an answer, which was stored', NETWORK_ERROR, 4200],
])('an amount that the user has tried and put back %s', async (_, failure, oilMoney) => {
  const claim = { ...opened }
  await save(claim, 5300, claim, failure)
  expect(await save(claim, 4200, { ...opened, oilMoney: 5300 })).toMatchObject({ oilMoney })
})

it.each([
  ['has moved', { ...opened, oilMoney: 9900 }, '记录已有变化，未提交。请核对最新内容后再操作'],
  ['cannot be read', null, '无法确认记录的状态，未提交，请稍后重试'],
])(
  'says that nothing was sent over a record that %s, unless an earlier try may have been',
  async (_, now, text) => {
    const claim = { ...opened }
    expect(await save(claim, 5300, now)).toBeUndefined()
    expect(told()).toBe(text)
    await save(claim, 5300, claim, NETWORK_ERROR)
    expect(await save(claim, 5400, now)).toBeUndefined()
    expect(told()).toMatch('上次的操作可能已成功')
  },
)

it('decides on a record whose figures move by themselves, but not on an edit made while it makes sure of that', async () => {
  const decide = (...records: Claim[]) =>
    checkEdit(
      async () => records.shift(),
      { opened, restsOn: 'all' },
      async (record) => record,
    )
  const later = { ...opened, age: 3 }
  expect(await decide({ ...opened, age: 2 }, later)).toEqual(later)
  await expect(decide({ ...opened, age: 2 }, { ...later, remark: '另附' })).rejects.toMatch('记录已有变化')
})
