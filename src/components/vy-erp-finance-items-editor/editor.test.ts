import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, shallowRef, type ComponentPublicInstance } from 'vue'
import { mapFinanceDetailToForm, type FinanceItem } from '@/domain/erp/financeBill'
import { getFinanceBillConfig } from '@/domain/erp/financeConfig'
import { t, tr } from '@/locales'
import { sheetBodyKey } from '../vy-sheet/sheetBody'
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
  const scroller = document.createElement('div')
  // Without a height nothing would be in view.
  vi.spyOn(scroller, 'clientHeight', 'get').mockReturnValue(800)
  const provide = { [sheetBodyKey]: shallowRef(scroller) }
  const editor = mount(
    () => h(Editor, { modelValue: rows.value, 'onUpdate:modelValue': (changed) => (rows.value = changed) }),
    { global: { provide, mixins: [{ updated }], mocks: { $t: t, $tr: tr } } },
  )
  await flushPromises()

  await editor.get('[aria-label="B"] input').setValue('12.')
  expect(rows.value.map(({ currentPrice }) => currentPrice)).toEqual(['0', '12.', '0'])
  expect(redrawn).toEqual(['B'])
})
