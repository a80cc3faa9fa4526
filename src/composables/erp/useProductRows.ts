import { shallowReactive, type Ref } from 'vue'
import type { ErpProduct } from '@/domain/erp/records'
import { replaceRow, type FormRow } from '@/domain/erp/rows'

/** What the editors of goods share: changing, removing and picking rows, always into a new list. */
export function useProductRows<Row extends FormRow>(
  rows: Ref<Row[]>,
  rowFor: (product: ErpProduct, held?: Row) => Row,
) {
  /** `target` is the row whose product is being changed; without one a row is being added. */
  const picker = shallowReactive<{ visible: boolean; target?: Row }>({ visible: false })
  const indexOf = (row?: Row) => rows.value.findIndex(({ key }) => key === row?.key)

  function change(item: Row) {
    const index = indexOf(item)
    rows.value = replaceRow(rows.value, item)
    return { index, item }
  }

  function remove(row: Row) {
    const index = indexOf(row)
    const items = rows.value.filter(({ key }) => key !== row.key)
    rows.value = items
    return { index, items }
  }

  function takeProduct(product: ErpProduct) {
    // The row as it is now: its stock may have arrived while the picker was open.
    const held = rows.value[indexOf(picker.target)]
    const item = rowFor(product, held)
    if (held) return change(item)
    const index = rows.value.length
    rows.value = [...rows.value, item]
    return { index, item }
  }

  return {
    picker,
    openPicker: (target?: Row) => void Object.assign(picker, { visible: true, target }),
    // The target stays until the next opening, so that the sheet keeps its title while it slides away.
    closePicker: () => void (picker.visible = false),
    takeProduct,
    change,
    remove,
  }
}
