import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { reLaunch } from '@/platform/pages'
import { setPermissionSource } from '@/utils/permission'
import VyTabbar from './vy-tabbar.vue'

const getters = reactive({ unreadCount: 0 })
const rights = reactive({ roles: [], menuIds: [], permissions: [''] })

// Hoisted above the imports, so that the message tab's feature is on when the modules are
// evaluated.
vi.hoisted(() => vi.stubEnv('APP_FEATURE_IM', 'on'))
vi.mock('@/store', () => ({ useRootGetters: () => getters }))
// Everything else in the module stays real; only the current page and the relaunch are replaced,
// and the relaunch reports a failure.
vi.mock('@/platform/pages', async (original) => ({
  ...(await original()),
  usePage: () => ({ path: '/pages/mine/car/manage' }),
  reLaunch: vi.fn(async () => 'failed'),
}))

beforeEach(() => {
  getters.unreadCount = 0
  // These rights give the car and message tabs; the last tab needs none.
  rights.permissions = ['car:manager:query', 'system:message:menu']
  setPermissionSource(() => rights)
})

function mountBar() {
  const bar = mount(VyTabbar, { props: { current: 1 } })
  const labels = () => bar.findAll('button').map((tab) => tab.text())
  return { bar, labels, highlighted: () => bar.get('[aria-current]').text() }
}

test('the tabs follow rights and switches, and the highlight stays on the page’s own tab', async () => {
  const { labels, highlighted } = mountBar()
  expect([labels(), highlighted()]).toEqual([['车辆管理', '消息', '我的'], '车辆管理'])
  rights.permissions = ['car:manager:query', 'system:order:query']
  await flushPromises()
  // The car tab has moved from the first place to the second, and the highlight moved with it.
  expect([labels(), highlighted()]).toEqual([['订单', '车辆管理', '我的'], '车辆管理'])
})

test.each([
  [99, '消息99'],
  [100, '消息99+'],
])('%i unread items show as %s', (count, label) => {
  // The badge counts exactly up to 99 and is capped from 100 on.
  getters.unreadCount = count
  expect(mountBar().labels()).toContain(label)
})

test('only another tab relaunches, and the highlight returns when its page does not open', async () => {
  const { bar, highlighted } = mountBar()
  // A tap on the tab already highlighted adds no call to the list checked below.
  await bar.get('[aria-current]').trigger('click')
  await bar.get('button:last-child').trigger('click')
  await flushPromises()
  expect(vi.mocked(reLaunch).mock.calls).toEqual([['/pages/mine/index']])
  // The index is the place among the three visible tabs, counted from 0.
  expect(bar.emitted('change')).toMatchObject([[{ index: 2 }]])
  expect(highlighted()).toBe('车辆管理')
})
