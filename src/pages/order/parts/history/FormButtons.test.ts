import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { blankFine } from '@/domain/incident/fine'
import { normalizeOrder } from '@/domain/order/normalize'
import { setPermissionSource } from '@/utils/permission'
import { tab } from '@/utils/tab'
import FormButtons from './FormButtons.vue'

vi.mock('@/utils/tab', () => ({ tab: { navigateTo: vi.fn() } }))

it('starts the forms known to be missing on the order, the claims also on its task', async () => {
  setPermissionSource(() => ({ roles: ['admin'], permissions: [], menuIds: [] }))
  const order = normalizeOrder({ orderId: 'A&1', carId: 3, carNumber: '500 12' })
  const bar = mount(FormButtons, { props: { order, orderType: '2', records: {} } })
  const tapAll = () => Promise.all(bar.findAll('button').map((button) => button.trigger('click')))

  await tapAll()
  expect(tab.navigateTo).not.toHaveBeenCalled()

  const records = { commission: null, reimbursement: null, accident: null, fine: blankFine('') }
  await bar.setProps({ records })
  await tapAll()
  expect(vi.mocked(tab.navigateTo).mock.calls.flat()).toEqual([
    '/pages/form/commission/save?order_id=A%261&type=2&car_id=3&car_number=500%2012',
    '/pages/form/reimbursement/save?order_id=A%261&type=2&car_id=3&car_number=500%2012',
    '/pages/form/accident/save?order_id=A%261&car_id=3&car_number=500%2012',
  ])
})
