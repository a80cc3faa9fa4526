import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { FormStatus } from '@/domain/form/record'
import { blankFine } from '@/domain/incident/fine'
import { normalizeOrder } from '@/domain/order/normalize'
import { setPermissionSource } from '@/utils/permission'
import { tab } from '@/utils/tab'
import FormButtons from './FormButtons.vue'

vi.mock('@/utils/tab', () => ({ tab: { navigateTo: vi.fn() } }))

const unread = {
  record: undefined,
  state: 'loading' as const,
  load: async () => {},
  readAgain: async () => false,
}
const none = { ...unread, state: 'empty' as const }
const found = <Item>(record: Item) => ({ ...unread, record, state: 'ready' as const })

function mountBar() {
  setPermissionSource(() => ({ roles: ['admin'], permissions: [], menuIds: [] }))
  const order = normalizeOrder({ orderId: 'A&1', carId: 3, carNumber: '500 12' })
  const records = { commission: unread, reimbursement: unread, accident: unread, fine: unread }
  const bar = mount(FormButtons, { props: { order, orderType: '2', records, cars: found([]) } })
  const tapAll = async () => {
    vi.mocked(tab.navigateTo).mockClear()
    await Promise.all(bar.findAll('button').map((button) => button.trigger('click')))
    return vi.mocked(tab.navigateTo).mock.calls.flat()
  }
  return { bar, tapAll }
}

it('starts the forms known to be missing on the order, the claims also on its task', async () => {
  const { bar, tapAll } = mountBar()
  expect(await tapAll()).toEqual([])

  const fine = blankFine('')
  const records = { commission: none, reimbursement: none, accident: none, fine: found(fine) }
  await bar.setProps({ records })
  expect(await tapAll()).toEqual([
    '/pages/form/commission/save?order_id=A%261&type=2&car_id=3&car_number=500%2012',
    '/pages/form/reimbursement/save?order_id=A%261&type=2&car_id=3&car_number=500%2012',
    '/pages/form/accident/save?order_id=A%261&car_id=3&car_number=500%2012',
  ])

  const reversed = found({ ...fine, status: FormStatus.reversed })
  await bar.setProps({ records: { ...records, fine: { ...reversed, state: 'loading' } } })
  expect(await tapAll()).toHaveLength(3)
  await bar.setProps({ records: { ...records, fine: reversed } })
  expect(await tapAll()).toContain('/pages/form/fine/save?order_id=A%261&car_id=3&car_number=500%2012')
})
