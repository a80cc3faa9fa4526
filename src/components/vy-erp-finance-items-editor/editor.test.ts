import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h, shallowRef, type ComponentPublicInstance } from 'vue'
import { mapFinanceDetailToForm, type FinanceItem } from '@/domain/erp/financeBill'
import { getFinanceBillConfig } from '@/domain/erp/financeConfig'
import { t, tr } from '@/locales'
import Editor from './vy-erp-finance-items-editor.vue'

it('redraws only the row that is typed into', async () => {
  const items = [{ bizNo: 'A' }, { bizNo: 'B' }, { bizNo: 'C' }]
  const rows = shallowRef(
    mapFinanceDetailToForm(getFinanceBillConfig('payment'), { items }, new Date()).items,
  )
  const redrawn: string[] = []
  function updated(this: ComponentPublicInstance<{ row?: FinanceItem }>) {
    if (this.$props.row) redrawn.push(this.$props.row.bizNo)
  }
  const editor = mount(
    () => h(Editor, { modelValue: rows.value, 'onUpdate:modelValue': (changed) => (rows.value = changed) }),
    { global: { mixins: [{ updated }], mocks: { $t: t, $tr: tr } } },
  )

  await editor.get('[aria-label="B"] input').setValue('12.')
  expect(rows.value.map(({ currentPrice }) => currentPrice)).toEqual(['0', '12.', '0'])
  expect(redrawn).toEqual(['B'])
})
