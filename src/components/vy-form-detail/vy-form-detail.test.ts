import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { useReviewDetail } from '@/composables/form/useReviewDetail'
import type { FormRecord, ReviewDecision } from '@/domain/form/record'
import * as system from '@/platform/system'
import { fakeServer } from '@/testing/fakeServer'
import { grant, openTestPage, toastText } from '@/testing/testPage'
import { setToken } from '@/utils/auth'
import VyFormDetail from './vy-form-detail.vue'

vi.mock('@/utils/pause', () => ({ pause: async () => {} }))

const rejection: ReviewDecision = {
  status: 3,
  checkRemark: 'blurred',
  reviewerUserId: 4,
  reviewerNickName: 'Ken',
}

async function open(load: () => Promise<FormRecord | null>) {
  const reviewer = vi.fn(async (_: FormRecord) => {})
  const { exposed, wrapper } = await openTestPage(
    '/pages/form/parking/detail?id=9',
    () => useReviewDetail({ kind: 'parking', api: { reviewer }, load }),
    (detail) => h(VyFormDetail as Component, { detail, notes: false }, () => 'content'),
  )
  return { detail: exposed, wrapper, reviewer }
}

const buttons = (wrapper: VueWrapper) =>
  wrapper.findAll('.vy-bottom-bar button').map((button) => button.text())

test.each([
  ['fails', () => Promise.reject(new Error('timeout')), '加载失败重试'],
  ['finds nothing', async () => null, '暂无数据'],
])('offers no review and no PDF when the load %s', async (_, load, text) => {
  expect((await open(load)).wrapper.text().replace(/\s/g, '')).toBe(text)
})

test.each([
  [0, 'list', ['不通过', '通过']],
  [4, 'edit', ['不通过', '通过', '修改']],
  [1, 'edit', ['修改']],
  [3, 'reviewer', ['修改']],
  [2, 'edit', []],
  [2, 'force', ['强制修改']],
  [5, 'reviewer', []],
  [9, 'force', []],
])('at status %i the %s right sees %j', async (status, right, expected) => {
  grant(`form:parking:${right}`)
  expect(buttons((await open(async () => ({ id: 9, status }))).wrapper)).toEqual(expected)
})

test('refuses a decision at the tap without the review right', async () => {
  grant('form:parking:list')
  const { wrapper } = await open(async () => ({ id: 9, status: 0 }))
  await wrapper.get('.vy-bottom-bar button').trigger('click')
  expect(toastText()).toBe('暂无权限')
})

test('a refused decision leaves no trace; an accepted one reaches the header', async () => {
  const updateTime = '2026-03-01 10:20:00'
  const record = {
    id: 9,
    status: 0,
    checkRemark: '',
    reviewerUserId: null,
    reviewerNickName: null,
    updateTime,
  }
  const { detail, wrapper, reviewer } = await open(async () => ({ ...record }))
  reviewer.mockRejectedValueOnce(new Error('refused'))
  await detail.decide(rejection)
  await flushPromises()
  expect(detail.record).toEqual(record)
  expect(buttons(wrapper)).toContain('通过')

  await detail.decide(rejection)
  await flushPromises()
  expect(reviewer).toHaveBeenLastCalledWith({ id: 9, updateTime, ...rejection })
  expect(wrapper.text()).toMatch(/审核不通过.*审批人：Ken.*审批时间：20.*blurred/s)
  expect(wrapper.text()).not.toContain(updateTime)
})

test('a refresh that was overtaken by the decision does not undo it', async () => {
  const load = vi.fn(async (): Promise<FormRecord> => ({ id: 9, status: 0 }))
  const { detail, reviewer } = await open(load)
  let answer = (_: FormRecord) => {}
  let refresh = Promise.resolve()
  reviewer.mockImplementationOnce(async () => {
    load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    refresh = detail.reload()
    load.mockResolvedValue({ id: 9, ...rejection })
  })
  await detail.decide(rejection)
  answer({ id: 9, status: 0 })
  await refresh
  expect(reviewer).toHaveBeenCalledOnce()
  expect(detail.record?.status).toBe(3)
})

test.each([
  ['nobody has asked for it again', undefined],
  ['a reload is under way', () => new Promise<never>(() => {})],
  ['a reload has failed', () => Promise.reject(new Error('timeout'))],
])('a decision holds only for the record on screen: %s', async (_, reloading) => {
  const stored = (orderId: string, readAt: number) => ({
    ...{ id: 9, status: 0, orderId, updateTime: String(readAt) },
    photo: [`https://files.test/a.jpg?expires=${readAt}&sign=${readAt}`],
  })
  const load = vi.fn(async (): Promise<FormRecord> => stored('old', 1))
  const { detail, reviewer } = await open(load)
  async function decide() {
    if (reloading) {
      load.mockImplementationOnce(reloading)
      void detail.reload()
      await flushPromises()
    }
    await detail.decide(rejection)
    await flushPromises()
  }

  load.mockRejectedValue(new Error('offline'))
  await decide()
  expect(detail.record).toMatchObject({ orderId: 'old', status: 0 })
  load.mockResolvedValue(stored('new', 2))
  await decide()
  expect(toastText()).toBe('记录已有变化，未提交。请核对最新内容后再操作')
  expect(detail.record).toMatchObject({ orderId: 'new', status: 0 })
  expect(reviewer).not.toHaveBeenCalled()

  load.mockResolvedValue(stored('new', 3))
  await decide()
  expect(reviewer.mock.calls).toMatchObject([[{ id: 9, orderId: 'new', ...rejection }]])
})

test('the question closes when another record arrives under it, and keeps the remark', async () => {
  const load = vi.fn(async (): Promise<FormRecord> => ({ id: 9, status: 0, remark: '100', updateTime: '1' }))
  const { detail, wrapper } = await open(load)
  const dialog = () => wrapper.findComponent({ name: 'VyDialog' })
  const remark = () => wrapper.findComponent({ name: 'VyField' })
  const ask = () => wrapper.get('.vy-bottom-bar button').trigger('click')
  await ask()
  remark().vm.$emit('update:modelValue', 'blurred')
  load.mockResolvedValue({ id: 9, status: 0, remark: '100', updateTime: '2' })
  await detail.reload()
  expect(dialog().props('show')).toBe(true)
  load.mockResolvedValue({ id: 9, status: 0, remark: '900' })
  await detail.reload()
  await flushPromises()
  expect(dialog().props('show')).toBe(false)
  expect(toastText()).toBe('记录已有变化，未提交。请核对最新内容后再操作')
  await ask()
  expect(remark().props('modelValue')).toBe('blurred')
})

test('what the server itself changes at each read delays no decision, and covers no edit', async () => {
  let reads = 0
  let money = 100
  const { detail, reviewer } = await open(async (): Promise<FormRecord & { money: number }> => {
    const read = { views: ++reads, order: reads % 2 ? [1, 2] : [2, 1] }
    return { ...read, id: 9, status: 0, money }
  })
  for (const raised of [200, 300, 300]) {
    expect(reviewer).not.toHaveBeenCalled()
    money = raised
    await detail.decide(rejection)
    await flushPromises()
  }
  expect(reviewer.mock.calls).toMatchObject([[{ money: 300, ...rejection }]])
})

test("a live figure in a row of the money covers no colleague's edit of that row", async () => {
  let reads = 0
  let amount = 100
  const { detail, reviewer } = await open(async () => ({
    ...{ id: 9, status: 0 },
    payDetails: [{ amount, balance: ++reads }],
  }))
  amount = 900
  await detail.decide(rejection)
  expect(reviewer).not.toHaveBeenCalled()
})

test('a decision on a record that is gone, or may no longer be read, says that it failed', async () => {
  const load = vi.fn(async (): Promise<FormRecord | null> => ({ id: 9, status: 0 }))
  const { detail, reviewer } = await open(load)
  load.mockResolvedValue(null)
  await detail.decide(rejection)
  await flushPromises()
  expect([toastText(), detail.record, reviewer.mock.calls]).toEqual([
    '无法确认记录的状态，未提交，请稍后重试',
    null,
    [],
  ])
})

test('the hosted page gets the token encoded, and the log never does', async () => {
  fakeServer(() => ({ code: 0, data: { user: {} } }))
  setToken('se&cret')
  fakeServer(() => ({ code: 0, data: { user: { id: 4 } } }))
  const openExternal = vi.spyOn(system, 'openExternal').mockImplementation(async (url) => {
    throw new Error(await url)
  })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  await (await open(async () => ({ id: 9 }))).detail.openWebForm({ lang: '2' })
  expect(await openExternal.mock.lastCall?.[0]).toMatch(
    /\/#\/pages\/form\/parking\/detail\?id=9&token=se%26cret&autoDownload=1&lang=2$/,
  )
  expect(toastText()).toBe('打开浏览器失败')
  expect(String(warn.mock.calls)).not.toContain('cret')
})
