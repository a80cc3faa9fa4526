import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { normalizeOrder } from '@/domain/order/normalize'
import { texts } from '@/plugins/texts'
import { setPermissionSource } from '@/utils/permission'
import { tab } from '@/utils/tab'
import OperationsCard from './OperationsCard.vue'

vi.hoisted(() => vi.stubEnv('APP_FEATURE_LEGACY_FINANCE_FORMS', '1'))
vi.mock('@/utils/tab', () => ({ tab: { navigateTo: vi.fn() } }))

it('offers a user who may only file refunds that one form, on the order and its car', async () => {
  setPermissionSource(() => ({ roles: [], permissions: ['form:refund:add'], menuIds: [] }))
  const order = normalizeOrder({ orderId: 'A&1', carId: 3, carNumber: '500 12' })
  const card = mount(OperationsCard, { props: { order }, global: { plugins: [texts] } })

  expect(card.findAll('button')).toHaveLength(1)
  await card.get('button').trigger('click')
  expect(tab.navigateTo).toHaveBeenCalledWith(
    '/pages/form/refund/index?order_id=A%261&car_id=3&car_number=500%2012',
  )
})
